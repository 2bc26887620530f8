namespace Lanternloft.Engine;

/// <summary>A pooled delay or condition, looked at once a frame.</summary>
sealed class FrameWait : IFrameStep
{
    WaitSource<bool> _source;
    CancellationToken _token;
    bool _sitsOutAPass;   // so that it never ends in the frame in which it began
    Func<double>? _clock;
    double _dueAt;
    Func<bool>? _test;
    bool _wanted;

    bool IsOver => _test is null ? Clocks.HasReached(_clock!(), _dueAt) : _test() == _wanted;

    public static ValueTask Delay(Func<double> clock, double length, CancellationToken token)
    {
        if (token.IsCancellationRequested) return ValueTask.FromCanceled(token);

        FrameWait wait = Spares<FrameWait>.Take() ?? new();
        (wait._clock, wait._dueAt) = (clock, clock() + length);
        return wait.Begin(token);
    }

    public static ValueTask For(Func<bool> test, bool wanted, CancellationToken token)
    {
        if (token.IsCancellationRequested) return ValueTask.FromCanceled(token);
        if (test() == wanted) return ValueTask.CompletedTask;

        FrameWait wait = Spares<FrameWait>.Take() ?? new();
        (wait._test, wait._wanted) = (test, wanted);
        return wait.Begin(token);
    }

    public bool Step()
    {
        Exception? failure = null;
        (bool satOut, _sitsOutAPass) = (_sitsOutAPass, false);
        try
        {
            if (_token.IsCancellationRequested) failure = new OperationCanceledException(_token);
            else if (satOut || !IsOver) return true;
        }
        catch (Exception error)
        {
            failure = error;
        }

        WaitSource<bool> source = _source;
        (_source, _token, _test) = (default, default, null);
        Spares<FrameWait>.Keep(this);

        if (failure is null) source.TrySetResult(true);
        else source.TrySetException(failure);
        return false;
    }

    ValueTask Begin(CancellationToken token)
    {
        (_source, _token, _sitsOutAPass) = (WaitSource<bool>.Rent(), token, FrameLoop.IsBeforeWaits);
        ValueTask task = _source.WithoutResult;
        FrameLoop.EveryFrame(this);
        return task;
    }
}
