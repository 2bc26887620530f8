using Lanternloft.UI;

namespace Lanternloft.Tests.Foundation;

[Collection(typeof(SharedState))]
public sealed class AnimationHelperTests : IDisposable
{
    readonly Workbench _bench = new Workbench()
        .Clip("Hop", """<clip><node pos.y="0 1, 0.5 2"/></clip>""")
        .Clip("Key", """
            <graph>
              <state name="Idle"/>
              <state name="Turn" next="Open">
                <event time="0.2" call="Emit" text="Click"/>
                <event time="0.5" call="Emit" text="Clack"/>
              </state>
              <state name="Open"/>
              <transition to="Turn" trigger="OnClick"/>
            </graph>
            """);

    public void Dispose() => _bench.Dispose();

    [Fact]
    public void A_flow_waits_for_its_own_event_and_state()
    {
        var (animator, notifier) = Key();
        Assert.True(animator.PollStateToBe("Idle").IsCompletedSuccessfully);
        Task clack = notifier.PollEvent("Clack"), open = animator.PollStateToBe("Open");

        animator.SetTrigger(AnimTriggers.OnClick);
        _bench.Pass(0.4);
        Assert.Equal((false, false), (clack.IsCompleted, open.IsCompleted));

        _bench.Pass(0.15);
        Assert.Equal((true, true, null), (clack.IsCompletedSuccessfully, open.IsCompletedSuccessfully, notifier.OnEvent));
    }

    [Fact]
    public void No_wait_outlives_its_object()
    {
        var (animator, notifier) = Key();
        var player = animator.SceneObject.Get<ClipPlayer>()!;
        Task[] waits = [notifier.PollEvent("Clack"), animator.PollStateToBe("Open"), player.PollWhilePlayingAsync()];

        animator.SceneObject.DestroyNow();
        _bench.Step();

        Assert.Equal([TaskStatus.Canceled, TaskStatus.Canceled, TaskStatus.RanToCompletion], waits.Select(wait => wait.Status));
    }

    [Fact]
    public void A_runner_pauses_before_each_clip_and_rests_while_disabled()
    {
        var runner = _bench.Spawn<AnimationRandomRunner>("""
            <node><ClipPlayer clips="Hop" playOnEnable="false"/><AnimationRandomRunner anim="." delayRange="2"/></node>
            """);
        ClipPlayer player = runner.SceneObject.Get<ClipPlayer>()!;

        Assert.Equal([false, true, false, false, true], [After(1.9), After(0.2), After(0.5), After(1.8), After(0.2)]);

        runner.Enabled = false;
        Assert.Equal([false, false], [player.IsPlaying, After(2.2)]);

        bool After(double seconds)
        {
            _bench.Pass(seconds);
            return player.IsPlaying;
        }
    }

    [Fact]
    public void Trackers_follow_their_references_while_those_exist()
    {
        Node root = _bench.Spawn("""
            <node>
              <node name="Leader" z="3"><CanvasGroup alpha="0.5"/></node>
              <node><SpriteRenderer/><AlphaTracker control=".:SpriteRenderer" reference="Leader:CanvasGroup"/></node>
            </node>
            """).Node;
        var (leader, follower) = (root[0], root[1].SceneObject.Get<SpriteRenderer>()!);
        PositionTracker.Track(follower.SceneObject, leader);
        using var log = new LogCapture();

        _bench.Step();
        Assert.Equal((0.5f, Vector3.Zero), (follower.GetAlpha(), follower.Node.Position));

        leader.SetLPosX(1);
        leader.SceneObject.Destroy();
        _bench.Step(2);
        Assert.Equal(new(1, 0, 3), follower.Node.Position);
        Assert.Empty(log.Messages);
    }

    [Fact]
    public void An_animator_that_stops_unseen_runs_while_its_cull_area_is_on_screen()
    {
        var animator = _bench.Spawn<Animator>("""
            <node pos="20 0"><Animator graph="Key" stopWhenUnseen="true"/><AnimationEventNotifier/><AnimatorCullArea/></node>
            """);
        new SceneObject("Eye").Add<Camera>().Aspect = 1;
        Assert.Equal(new(10, 5, 1), animator.SceneObject.Get<MeshRenderer>()!.Bounds.Size);

        Assert.Equal([1, 1, 1, 2, 3], [FramesRunAt(20), FramesRunAt(20), FramesRunAt(9), FramesRunAt(9), FramesRunAt(9)]);

        float FramesRunAt(float x)
        {
            animator.Node.SetLPosX(x);
            _bench.Step();
            FramePainter.Draw();
            return MathF.Round(animator.Time * 60);
        }
    }

    (Animator, AnimationEventNotifier) Key()
    {
        SceneObject key = _bench.Spawn("""
            <node><Animator graph="Key"/><ClipPlayer clips="Hop"/><AnimationEventNotifier/></node>
            """);
        return (key.Get<Animator>()!, key.Get<AnimationEventNotifier>()!);
    }
}
