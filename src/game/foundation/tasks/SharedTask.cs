namespace Lanternloft.Foundation;

/// <summary>A pooled wait can be awaited only once. The task made of it can be awaited by many, also after its end.</summary>
public static class SharedTask
{
    public static async Task Share(this ValueTask task) => await task;

    public static async Task<T> Share<T>(this ValueTask<T> task) => await task;
}
