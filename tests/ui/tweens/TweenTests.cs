using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

[Collection(typeof(SharedState))]
public sealed class TweenTests : IDisposable
{
    readonly Frames _frames = new();
    readonly LogCapture _log = new();
    readonly Node _node = new SceneObject("Mover").Node;
    readonly List<string> _calls = [];

    float X => MathF.Round(_node.LocalPosition.X, 3);

    public void Dispose()
    {
        _frames.Dispose();
        _log.Dispose();
    }

    [Theory]
    [InlineData(3, LoopType.Restart, 0.5, new float[] { 5, 10, 5, 10, 5, 10, 10 })]
    [InlineData(2, LoopType.Yoyo, 0.5, new float[] { 5, 10, 5, 0, 0 })]
    [InlineData(3, LoopType.Yoyo, 1, new float[] { 10, 0, 10, 10 })]
    [InlineData(2, LoopType.Yoyo, 1, new float[] { 10, 0 })]
    [InlineData(-5, LoopType.Yoyo, 1.25, new float[] { 7.5f, 5, 2.5f, 10, 2.5f })]
    [InlineData(0, LoopType.Yoyo, 0.75, new float[] { 7.5f, 10, 10 })]
    public void Loops_show_their_end_on_a_boundary(int loops, LoopType type, double step, float[] expected)
    {
        Move().SetLoops(loops, type);

        Assert.Equal(expected, expected.Select(_ => After(step)).ToArray());
    }

    [Fact]
    public void The_start_is_read_when_the_delay_is_over_and_only_the_time_past_it_counts()
    {
        Move().SetDelay(0.3f).SetRelative().OnStart(Note("start")).OnComplete(Note("complete"));
        After(0.25);
        Assert.Empty(_calls);
        _node.SetLPosX(3);

        Assert.Equal([5, 13], [After(0.25), After(1)]);
        Assert.Equal(["start", "complete"], _calls);
        Assert.Equal(0, TweenManager.Count);
    }

    [Fact]
    public void A_tween_without_duration_completes_in_its_first_step()
    {
        Tween tween = _node.TweenLocalMoveX(10, 0).OnStart(Note("start")).OnComplete(Note("complete"));

        Assert.Equal((0, 10, false), (X, After(0), tween.active));
        Assert.Equal(["start", "complete"], _calls);
    }

    [Fact]
    public void A_kept_tween_can_be_turned_round_rewound_and_restored()
    {
        _node.SetLPosX(2);
        Tween tween = Move().SetLoops(2).DisableAutoKill().OnComplete(Note("complete"));
        Assert.Equal((10, true, false), (After(5), tween.IsComplete(), tween.isPlaying));

        tween.PlayBackwards();
        Assert.Equal([6, 10, 6, 2], [After(0.5), After(0.5), After(0.5), After(3)]);
        Assert.False(tween.isPlaying);

        tween.Restart();
        Assert.Equal(4, After(0.25));
        tween.Complete(withCallbacks: true);
        Assert.Equal(10, X);
        Assert.Equal(["complete", "complete"], _calls);

        tween.RestoreAndKill();
        Assert.Equal((2, false), (X, tween.active));
    }

    [Fact]
    public void A_tween_born_during_the_walk_shows_its_pose_at_once_and_steps_in_the_next_frame()
    {
        Tweens.Progress(this, (_, _) => { }, 0).OnComplete(_ => Move().From(-10));

        Assert.Equal([-10, 0], [After(0.5), After(0.5)]);
    }

    [Fact]
    public void A_tween_killed_by_its_own_start_writes_nothing()
    {
        Move().OnStart(tween => tween.Kill()).OnComplete(Note("complete"));

        Assert.Equal(0, After(2));
        Assert.Empty(_calls.Concat(_log.Messages));
    }

    [Fact]
    public void Killing_by_tag_from_a_callback_completes_the_tagged_and_spares_the_tracked()
    {
        Tweens.Progress(this, (_, _) => { }, 0).OnComplete(_ => TweenManager.KillTweens(_node, complete: true));
        Move().OnComplete(Note("complete"));
        TweenTracker tracked = _node.TweenLocalMoveY(10, 1).SetEase(Ease.Linear).Track();

        Assert.Equal((10, 5, true), (After(0.5), _node.LocalPosition.Y, tracked.IsActive()));
        Assert.Empty(_calls);
    }

    [Fact]
    public void A_stale_tracker_leaves_the_next_life_of_its_tween_alone()
    {
        Tween first = Move();
        TweenTracker stale = first.Track();
        After(1);
        Tween second = Move();
        Assert.Same(first, second);

        stale.Kill();

        Assert.Equal((false, true), (stale.IsActive(), second.active));
    }

    [Fact]
    public void Misuse_is_logged_and_changes_nothing()
    {
        Tween tween = Move();
        After(0.5);
        tween.SetDelay(9);
        Assert.Equal(10, After(0.5));
        tween.Restart();
        _node.TweenPunchScale(Vector2.One, 1, 10, 0.5f).SetRelative();

        Assert.Collection(_log.Messages,
            message => Assert.StartsWith("SetDelay() on a tween past configuring", message),
            message => Assert.StartsWith("Restart() on a killed tween", message),
            message => Assert.StartsWith("SetRelative() ignored", message));
    }

    [Fact]
    public void Tweens_end_quietly_with_their_target_even_paused_ones()
    {
        Move().OnComplete(Note("complete"));
        Move().DisableAutoKill().Pause();
        After(0.5);

        _node.SceneObject.DestroyNow();
        _frames.Pass(1);

        Assert.Equal(0, TweenManager.Count);
        Assert.Empty(_calls.Concat(_log.Messages));
    }

    [Fact]
    public void A_failing_setter_ends_its_tween_a_failing_callback_does_not_and_both_are_logged()
    {
        Tweens.Progress(this, (_, _) => throw new FormatException("setter"), 1).OnComplete(Note("complete"));
        Move().OnStart(_ => throw new FormatException("callback"));

        Assert.Equal([5, 10], [After(0.5), After(0.5)]);
        Assert.Equal(["FormatException: setter", "FormatException: callback"], _log.Messages);
        Assert.Empty(_calls);
    }

    [Theory]
    [InlineData("play", 10, 10, 1)]
    [InlineData("kill", 5, 0, 0)]
    [InlineData("complete", 10, 10, 0)]
    public void A_chain_shares_the_fate_of_its_head(string fate, float x, float y, int callbacks)
    {
        Tween head = Move();
        new TweenChain(head).Append(_node.TweenScaleX(2, 1)).Append(_node.TweenLocalMoveY(10, 1)).OnComplete(Note("complete"));
        After(0.5);
        Assert.Equal(1, _node.LocalScale.X);

        if (fate != "play") head.Kill(complete: fate == "complete");
        _frames.Pass(3);

        Assert.Equal((x, y, callbacks, 0), (X, _node.LocalPosition.Y, _calls.Count, TweenManager.Count));
    }

    [Fact]
    public void A_set_restores_the_newest_first_and_only_of_the_target_asked_for()
    {
        Node other = new SceneObject("Other").Node;
        TweenTrackers set = default;
        set += Move().DisableAutoKill();
        set += _node.TweenLocalMoveX(30, 1).SetDelay(1);
        set += other.TweenLocalMoveX(10, 9);
        After(1.5);

        set.KillAll(_node, restore: true);

        Assert.Equal((0, true, 1), (X, set.AnyTracking, TweenManager.Count));
    }

    [Fact]
    public void A_detached_tween_moves_only_by_hand()
    {
        Tween tween = Move();
        tween.Detach();

        Assert.Equal((0, true, 5), (After(1), tween.Tick(0.5f), X));
        Assert.Equal((false, 10), (tween.Tick(0.5f), X));
    }

    [Fact]
    public void Waiting_for_a_tween_ends_after_it_and_takes_at_least_a_frame()
    {
        Tween tween = Move();
        _frames.Finish(tween.PollPlaying());
        Assert.Equal(10, X);

        Assert.Null(tween.WhilePlaying());
        Task late = tween.PollPlaying();
        Assert.False(late.IsCompleted);
        _frames.Step();
        Assert.True(late.IsCompleted);
    }

    [Theory]
    [InlineData(10, 0.5f, new float[] { 9, -3, 3, 0, 1 })]
    [InlineData(10, 7, new float[] { 9, -7, 9, -7, 1 })]
    [InlineData(10, -1, new float[] { 9, 1, 1, 1, 1 })]
    [InlineData(1, 0.5f, new float[] { 9, 1 })]
    public void A_punch_swings_round_its_start_and_ends_there(int vibrato, float elasticity, float[] expected)
    {
        _node.SetLPosX(1);
        _node.TweenPunchPosition(new(8, 0), 0.5f, vibrato, elasticity);

        Assert.Equal(expected, expected.Select(_ => After(0.5 / expected.Length)).ToArray());
    }

    [Fact]
    public void A_shake_reaches_its_strength_and_ends_at_its_start()
    {
        SpecialTweens.Shake(TweenAccessors.TransformLPos, _node, new(5), 1, vibrato: 4);

        After(0.25);
        Assert.Equal(5, _node.LocalPosition.Length(), 0.1);
        After(1);
        Assert.Equal(Vector3.Zero, _node.LocalPosition);
    }

    [Fact]
    public void A_jump_is_at_its_height_half_way()
    {
        _node.TweenJump(new(4, 0), 1, jumpPower: 2).SetEase(Ease.Linear);

        Assert.Equal((2, 2), (After(0.5), _node.Position.Y));
        Assert.Equal((4, 0), (After(0.5), _node.Position.Y));
    }

    [Fact]
    public void Blendable_moves_add_up_and_counters_round_to_even()
    {
        _node.TweenBlendableLocalMoveYBy(3, 1);
        _node.TweenBlendableLocalMoveYBy(-1, 0.5f);
        Tweens.FromToInt(_node, (_, value) => _node.SetLPosX(value), 0, 5, 1).SetEase(Ease.Linear);

        Assert.Equal([2, 5], [After(0.5), After(0.5)]);
        Assert.Equal(2, _node.LocalPosition.Y, 4);
    }

    Tween Move() => _node.TweenLocalMoveX(10, 1).SetEase(Ease.Linear);

    TweenCallback Note(string call) => _ => _calls.Add(call);

    /// <summary>Where the node is after one frame of that length.</summary>
    float After(double seconds)
    {
        Clocks.MaxStep = float.MaxValue;
        _frames.Step(1, seconds);
        return X;
    }
}
