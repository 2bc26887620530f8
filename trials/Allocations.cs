namespace Lanternloft.Trials;

public static class Allocations
{
    /// <summary>The bytes that a call allocates on this thread, once a first call has filled caches and pools.</summary>
    public static long Of(Action work)
    {
        work();
        long before = GC.GetAllocatedBytesForCurrentThread();
        work();
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }
}
