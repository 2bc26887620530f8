namespace Lanternloft.Engine;

/// <summary>The idle objects of one class, shared by all threads.</summary>
static class Spares<T> where T : class
{
    static readonly Stack<T> _idle = new();

    public static T? Take()
    {
        lock (_idle) return _idle.TryPop(out T? spare) ? spare : null;
    }

    public static void Keep(T spare)
    {
        lock (_idle) _idle.Push(spare);
    }
}
