using System.Collections;

namespace Lanternloft.Tests.Engine;

[Collection(typeof(SharedState))]
public sealed class RoutineTests : IDisposable
{
    readonly Frames _frames = new();
    readonly CallList _calls = new();
    readonly Component _owner = new SceneObject("owner").Add<Owner>();

    public void Dispose() => _frames.Dispose();

    [Fact]
    public void Each_kind_of_yield_takes_its_frames()
    {
        var tenth = RoutineWait.Seconds(0.1f);

        _owner.StartRoutine(Steps(null, tenth, tenth, RoutineWait.EndOfFrame, RoutineWait.Until(() => Clocks.Frame == 20),
            RoutineWait.Until(() => true), new object?[] { null, null }.GetEnumerator(),
            _owner.StartRoutine(new[] { RoutineWait.RealSeconds(0.5f) }.GetEnumerator())));
        _frames.Pass(1);

        Assert.Equal("0 1 7 13 13 20 20 22 30 finally", _calls.Take());
    }

    [Theory]
    [InlineData("stopped", "finally")]
    [InlineData("all stopped", "finally")]
    [InlineData("deactivated", "finally")]
    [InlineData("destroyed", "finally")]
    [InlineData("disabled", "")]
    public void An_ended_routine_runs_its_finally_blocks_inside_the_call(string how, string calls)
    {
        Routine routine = _owner.StartRoutine(new[] { Steps(null, null) }.GetEnumerator());
        _calls.Take();

        switch (how)
        {
            case "stopped": _owner.StopRoutine(routine); break;
            case "all stopped": _owner.StopRoutines(); break;
            case "deactivated": _owner.SceneObject.SetActive(false); break;
            case "destroyed": _owner.DestroyNow(); break;
            default: _owner.Enabled = false; break;
        }

        Assert.Equal(calls, _calls.Take());
        _frames.Step();
        Assert.Equal(routine.IsDone ? "" : "1", _calls.Take());
    }

    [Fact]
    public void A_routine_of_an_inactive_object_begins_at_activation()
    {
        _owner.SceneObject.SetActive(false);
        _owner.StartRoutine(Steps());
        _frames.Step(2);

        _owner.SceneObject.SetActive(true);

        Assert.Equal("2 finally", _calls.Take());
    }

    [Fact]
    public void A_routine_started_during_destruction_does_not_outlive_its_component()
    {
        Routine? routine = null;
        _owner.Lifetime.Register(() => routine = _owner.StartRoutine(Steps(null, null)));

        _owner.DestroyNow();
        _frames.Step();

        Assert.Equal((true, ""), (routine!.IsDone, _calls.Take()));
    }

    [Fact]
    public void A_routine_may_deactivate_its_own_object()
    {
        _owner.StartRoutine(Steps(Hide(), null));
        _frames.Step(3);

        Assert.Equal("0 hidden finally", _calls.Take());

        IEnumerator Hide()
        {
            _owner.SceneObject.SetActive(false);
            _calls.Add("hidden");
            yield return null;
        }
    }

    [Fact]
    public void Yielding_something_else_is_logged_and_ends_the_routine()
    {
        using var log = new LogCapture();

        Routine routine = _owner.StartRoutine(Steps(0.5f));

        log.AssertOnly("yielded a Single");
        Assert.Equal((true, "0 finally"), (routine.IsDone, _calls.Take()));
    }

    /// <summary>Notes the frame in which it begins and in which each wait ends.</summary>
    IEnumerator Steps(params object?[] waits)
    {
        try
        {
            _calls.Add($"{Clocks.Frame}");
            foreach (object? wait in waits)
            {
                yield return wait;
                _calls.Add($"{Clocks.Frame}");
            }
        }
        finally
        {
            _calls.Add("finally");
        }
    }

    sealed class Owner : Component;
}
