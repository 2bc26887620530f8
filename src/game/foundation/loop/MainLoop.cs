namespace Lanternloft.Foundation;

/// <inheritdoc cref="IFrameStep"/>
public interface IFrameItem : IFrameStep;

/// <summary>The way onto the main thread. The queues behind it are the engine's, the same that all waits use.</summary>
public static class MainLoop
{
    public static int ThreadId => FrameLoop.MainThreadId;

    public static bool IsMainThread => FrameLoop.IsMainThread;

    /// <inheritdoc cref="FrameLoop.NextFrame"/>
    public static void NextFrame(Action action) => FrameLoop.NextFrame(action);

    /// <inheritdoc cref="FrameLoop.EveryFrame"/>
    public static void EveryFrame(IFrameItem item) => FrameLoop.EveryFrame(item);
}
