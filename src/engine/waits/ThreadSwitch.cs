using System.Runtime.CompilerServices;

namespace Lanternloft.Engine;

/// <summary>What <see cref="Wait.MainThread"/> and <see cref="Wait.Worker"/> give to await.</summary>
public readonly struct ThreadSwitch(bool toMain, CancellationToken token) : INotifyCompletion
{
    // Even a cancelled wait returns to the main thread first, because the finally blocks behind it belong there.
    public bool IsCompleted => toMain ? FrameLoop.IsMainThread : token.IsCancellationRequested;

    public ThreadSwitch GetAwaiter() => this;

    public void GetResult() => token.ThrowIfCancellationRequested();

    public void OnCompleted(Action continuation)
    {
        if (toMain) FrameLoop.NextFrame(continuation);
        else ThreadPool.QueueUserWorkItem(static goOn => goOn(), continuation, preferLocal: false);
    }
}
