namespace Lanternloft.Foundation;

public static class ActionUtils
{
    /// <summary>Calls a stored callback once: it is cleared first, so that it may store its successor.</summary>
    public static void ClearInvoke<T>(ref Action<T>? action, T argument) =>
        Interlocked.Exchange(ref action, null)?.Invoke(argument);

    /// <summary>Calls the action and logs what it throws.</summary>
    public static void InvokeSwallow(this Action action)
    {
        try
        {
            action();
        }
        catch (Exception error)
        {
            L.E(error);
        }
    }
}
