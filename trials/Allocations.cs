namespace Lanternloft.Trials;

public static class Allocations
{
    const int Attempts = 4;

    /// <summary>The bytes that the work allocates on this thread every time it runs. It is run several times.</summary>
    /// <remarks>
    /// The least of the runs counts. The first fills caches and pools. The second is the first to take the paths of a filled
    /// cache, and pays for what the runtime allocates while it compiles them.
    /// </remarks>
    public static long Of(Action work)
    {
        long least = long.MaxValue;
        for (int i = 0; i < Attempts; i++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            work();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return least;
    }
}
