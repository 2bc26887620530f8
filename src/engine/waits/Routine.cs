using System.Collections;

namespace Lanternloft.Engine;

/// <summary>
/// A sequence that <see cref="Component.StartRoutine"/> steps once a frame. Another routine may yield it to wait for its end.
/// </summary>
public sealed class Routine
{
    static readonly Rota<Routine> _running = new();

    readonly Component _owner;
    readonly Stack<IEnumerator> _nesting = new();
    object? _awaited;
    double _awaitedSince;
    int _yieldedInFrame;
    bool _hasBegun;
    bool _isStepping;

    internal Routine(Component owner, IEnumerator steps)
    {
        _owner = owner;
        _nesting.Push(steps);
    }

    /// <summary>It ran to its end, failed or was stopped.</summary>
    public bool IsDone { get; private set; }

    bool WaitsForEndOfFrame => _awaited == RoutineWait.EndOfFrame;

    internal static void StepAll() => _running.Pass(static routine =>
    {
        if (!routine.WaitsForEndOfFrame && routine._yieldedInFrame != Clocks.Frame) routine.Step();
    });

    internal static void StepAllAtEndOfFrame() => _running.Pass(static routine =>
    {
        if (routine.WaitsForEndOfFrame) routine.Step();
    });

    internal void Begin()
    {
        _hasBegun = true;
        _running.Add(this);
        Step();
    }

    internal void FollowActivity()
    {
        bool isActive = _owner.SceneObject.ActiveInHierarchy;
        if (_hasBegun && !isActive) Stop();
        else if (!_hasBegun && !IsDone && isActive) Begin();
    }

    internal void Stop()
    {
        if (IsDone) return;

        IsDone = true;
        _running.Remove(this);
        _owner.Forget(this);

        // Steps that stop themselves cannot be disposed before they have yielded.
        if (!_isStepping) RunFinallyBlocks();
    }

    void Step()
    {
        bool goesOn = false;
        _isStepping = true;
        try
        {
            goesOn = KeepsWaiting() || RunToNextWait();
        }
        catch (Exception error)
        {
            EngineLog.Exception(error, _owner);
        }
        _isStepping = false;

        if (IsDone) RunFinallyBlocks();
        else if (!goesOn) Stop();
    }

    bool KeepsWaiting() => _awaited switch
    {
        RoutineWait wait => wait.HoldsSince(_awaitedSince),
        Routine other => !other.IsDone,
        _ => false,
    };

    bool RunToNextWait()
    {
        while (!IsDone && _nesting.TryPeek(out IEnumerator? steps))
        {
            if (!steps.MoveNext()) (_nesting.Pop() as IDisposable)?.Dispose();
            else if (steps.Current is IEnumerator nested) _nesting.Push(nested);
            else if (BeginsToWaitFor(steps.Current)) return true;
        }
        return false;
    }

    bool BeginsToWaitFor(object? yielded)
    {
        if (yielded is not (null or RoutineWait or Routine))
            throw new InvalidOperationException($"A routine of {_owner} yielded a {yielded.GetType().Name}, which is no wait.");

        _awaited = yielded;
        _awaitedSince = (yielded as RoutineWait)?.Now ?? 0;
        _yieldedInFrame = Clocks.Frame;
        return yielded is null or RoutineWait { TakesAFrame: true } || KeepsWaiting();
    }

    void RunFinallyBlocks()
    {
        while (_nesting.TryPop(out IEnumerator? steps))
            if (steps is IDisposable disposable) Guarded.Run(static steps => steps.Dispose(), disposable);
    }
}
