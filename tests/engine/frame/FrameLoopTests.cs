using System.Collections;

namespace Lanternloft.Tests.Engine;

[Collection(typeof(SharedState))]
public sealed class FrameLoopTests : IDisposable
{
    readonly Frames _frames = new();
    readonly CallList _calls = new();

    public void Dispose() => _frames.Dispose();

    [Fact]
    public void A_frame_runs_its_steps_in_order()
    {
        CallRecorder view = _calls.Record(new SceneObject("view"));
        view.StartRoutine(Routine());
        view.Destroy();
        foreach (FramePhase phase in Enum.GetValues<FramePhase>()) FrameLoop.Prepend(GetType(), phase, Noting($"{phase}"));
        FrameLoop.EveryFrame(new Repeating(() => _calls.Add("every")));
        FrameLoop.NextFrame(Noting("next"));
        new SceneObject("animated").Add<NotingDriver>().OnRun = Noting("animators");
        Action particles = Noting("particles");
        _calls.Take();

        FrameLoop.MovingParticles += particles;
        FrameLoop.Update(Frames.FrameSeconds, Noting("input"));
        FrameLoop.MovingParticles -= particles;

        Assert.Equal(
            "EarlyUpdate input Update next every view.Start view.Update routine PreLateUpdate animators view.Late "
            + "PostLateUpdate particles view.Disable view.Destroy",
            _calls.Take());

        IEnumerator Routine()
        {
            yield return null;
            _calls.Add("routine");
        }
    }

    [Fact]
    public void A_prepended_step_goes_first_but_a_replacement_keeps_its_place()
    {
        FrameLoop.Prepend(typeof(int), FramePhase.Update, Noting("old"));
        FrameLoop.Prepend(typeof(long), FramePhase.Update, Noting("first"));
        FrameLoop.Prepend(typeof(int), FramePhase.Update, Noting("replaced"));

        _frames.Step();

        Assert.Equal("first replaced", _calls.Take());
    }

    [Fact]
    public void What_is_added_during_a_pass_runs_in_the_next_frame()
    {
        FrameLoop.NextFrame(() =>
        {
            FrameLoop.NextFrame(Noting("action"));
            FrameLoop.EveryFrame(new Repeating(Noting("step")));
        });

        _frames.Step();
        Assert.Equal("", _calls.Take());
        _frames.Step(2);
        Assert.Equal("action step step", _calls.Take());
    }

    [Fact]
    public void A_step_that_throws_is_logged_and_drops_out()
    {
        using var log = new LogCapture();
        FrameLoop.EveryFrame(new Repeating(() => throw new InvalidOperationException("Tangled yarn.")));
        FrameLoop.EveryFrame(new Repeating(Noting("sound")));

        _frames.Step(2);

        log.AssertOnly("Tangled yarn.");
        Assert.Equal("sound sound", _calls.Take());
    }

    [Fact]
    public void Game_time_is_capped_and_scaled_and_unscaled_time_is_neither()
    {
        Clocks.TimeScale = 3;

        _frames.Step(seconds: 5);

        Assert.Equal((1, 1f, 5f, 5d), (Clocks.Frame, Clocks.Step, Clocks.UnscaledStep, Clocks.UnscaledNow));
        Assert.Equal(1, Clocks.Now, precision: 5);
    }

    Action Noting(string call) => () => _calls.Add(call);

    sealed class Repeating(Action action) : IFrameStep
    {
        public bool Step()
        {
            action();
            return true;
        }
    }

    sealed class NotingDriver : ClipDriver
    {
        public Action? OnRun { get; set; }

        private protected override void Run(float seconds, ClipNews news) => OnRun?.Invoke();
    }
}
