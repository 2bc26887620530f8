using System.Threading.Tasks.Sources;

namespace Lanternloft.Engine;

/// <summary>
/// A pooled completion source. Its <see cref="Task"/> is awaited once, which returns the source to the pool: drop it when you
/// complete it. Completed on the main thread it resumes its waiter inside that call, from other threads in the next frame.
/// </summary>
public sealed class WaitSource<T> : IValueTaskSource<T>, IValueTaskSource
{
    ManualResetValueTaskSourceCore<T> _core;
    bool _isSettled;

    WaitSource() { }

    public ValueTask<T> Task => new(this, _core.Version);

    /// <summary>To be awaited in place of <see cref="Task"/> where the result does not matter.</summary>
    public ValueTask WithoutResult => new(this, _core.Version);

    public static WaitSource<T> Rent()
    {
        WaitSource<T> source = Spares<WaitSource<T>>.Take() ?? new();
        source._isSettled = false;
        return source;
    }

    public bool TrySetResult(T result) => TrySettle(result, null);

    public bool TrySetException(Exception error) => TrySettle(default!, error);

    public bool TrySetCanceled(CancellationToken token = default) => TrySetException(new OperationCanceledException(token));

    ValueTaskSourceStatus IValueTaskSource<T>.GetStatus(short token) => _core.GetStatus(token);

    ValueTaskSourceStatus IValueTaskSource.GetStatus(short token) => _core.GetStatus(token);

    T IValueTaskSource<T>.GetResult(short token) => TakeResult(token);

    void IValueTaskSource.GetResult(short token) => TakeResult(token);

    void IValueTaskSource<T>.OnCompleted(Action<object?> goOn, object? state, short token, ValueTaskSourceOnCompletedFlags how) =>
        ResumeDirectly(goOn, state, token, how);

    void IValueTaskSource.OnCompleted(Action<object?> goOn, object? state, short token, ValueTaskSourceOnCompletedFlags how) =>
        ResumeDirectly(goOn, state, token, how);

    // A detour through the synchronisation context would cost the waiter a frame.
    void ResumeDirectly(Action<object?> goOn, object? state, short token, ValueTaskSourceOnCompletedFlags flags) =>
        _core.OnCompleted(goOn, state, token, flags & ~ValueTaskSourceOnCompletedFlags.UseSchedulingContext);

    bool TrySettle(T result, Exception? error)
    {
        if (Interlocked.Exchange(ref _isSettled, true)) return false;

        if (FrameLoop.IsMainThread) Settle(result, error);
        else SettleNextFrame(result, error);
        return true;
    }

    void SettleNextFrame(T result, Exception? error) => FrameLoop.NextFrame(() => Settle(result, error));

    void Settle(T result, Exception? error)
    {
        if (error is null) _core.SetResult(result);
        else _core.SetException(error);
    }

    T TakeResult(short token)
    {
        if (_core.GetStatus(token) == ValueTaskSourceStatus.Pending)
            throw new InvalidOperationException("The wait is not over yet; await it.");

        try
        {
            return _core.GetResult(token);
        }
        finally
        {
            _core.Reset();
            Spares<WaitSource<T>>.Keep(this);
        }
    }
}
