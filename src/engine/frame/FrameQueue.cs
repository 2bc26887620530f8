namespace Lanternloft.Engine;

/// <summary>
/// The next-frame actions and the every-frame steps. As the main thread's synchronisation context it also brings awaits back
/// from other threads. Any thread may add to it.
/// </summary>
sealed class FrameQueue : SynchronizationContext
{
    readonly Lock _gate = new();
    readonly List<IFrameStep> _steps = [];
    readonly List<IFrameStep> _newSteps = [];
    List<(SendOrPostCallback Callback, object? State)> _posted = [];
    List<(SendOrPostCallback Callback, object? State)> _due = [];

    public override void Post(SendOrPostCallback callback, object? state)
    {
        lock (_gate) _posted.Add((callback, state));
    }

    public override void Send(SendOrPostCallback callback, object? state)
    {
        if (!FrameLoop.IsMainThread)
            throw new InvalidOperationException("Another thread must not wait for the main thread; use FrameLoop.NextFrame.");
        callback(state);
    }

    public override SynchronizationContext CreateCopy() => this;

    public void Add(IFrameStep step)
    {
        lock (_gate) _newSteps.Add(step);
    }

    /// <summary>What is added during the pass runs in the next one.</summary>
    public void RunPass()
    {
        lock (_gate)
        {
            (_due, _posted) = (_posted, _due);
            _steps.AddRange(_newSteps);
            _newSteps.Clear();
        }

        foreach (var posted in _due) Guarded.Run(static posted => posted.Callback(posted.State), posted);
        _due.Clear();
        _steps.RemoveAll(static step => !GoesOn(step));
    }

    static bool GoesOn(IFrameStep step)
    {
        try
        {
            return step.Step();
        }
        catch (Exception error)
        {
            EngineLog.Exception(error, step);
            return false;
        }
    }
}
