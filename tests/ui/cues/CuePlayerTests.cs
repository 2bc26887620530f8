using Lanternloft.Text;
using Lanternloft.Trials;
using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

[Collection(typeof(SharedState))]
public sealed class CuePlayerTests
{
    const string Chain = """
        Go:
          0      A x to 100 0.5s Linear
          after  A y to 100 0.5s Linear
          after  notify Done
        Other:
          0      A x to 0 0.5s Linear
        """;

    [Theory]
    [InlineData("0 A x to 80 1s Linear", 40, 0)]
    [InlineData("0.25 A pos to 80,-160 1s Linear", 20, -40)]
    [InlineData("0 A x to 80 1s", 60, 0)]
    [InlineData("0 A x to 80 1s Curve(0,0)", 40, 0)]
    [InlineData("0 A x to 80 1s InBack(0)", 10, 0)]
    [InlineData("0 A x to 80 0.375s Linear yoyo", 53.33, 0)]
    [InlineData("0 A x to 80 0.1875s Linear times 3", 53.33, 0)]
    [InlineData("0 A x 20 to 40 1s Linear", 30, 0)]
    [InlineData("2 A x 20 to 40 1s Linear", 0, 0)]
    [InlineData("2 A x from 20 1s Linear", 20, 0)]
    [InlineData("0 A x to 10\n with A x by 20 1s Linear", 20, 0)]
    [InlineData("0 B,A x to 80 1s Linear stagger 0.25s", 20, 0)]
    [InlineData("0 A x to 8 0.0625s\n after+0.1875 A y to 80 1s Linear", 8, 20)]
    [InlineData("top: 0.125 wait\n 5 wait\n with:top+0.125 A y to 80 1s Linear", 0, 20)]
    [InlineData("0.25 Nobody? x to 5 9s\n after A y to 80 1s Linear", 0, 20)]
    [InlineData("0 A x to 80 1s Linear meanwhile\n 0.25 wait", 0, 0)]
    [InlineData("0 A x to 80 1s Linear free\n 0.25 wait", 40, 0)]
    [InlineData("0 A x to 80 9s\n after A y to 80 1s Linear\n 0.25 A x to 5", 5, 20)]
    public void After_half_a_second_the_target_stands_where_the_lines_say(string lines, float x, float y)
    {
        using var rig = new CueRig($"Go:\n {lines}");

        rig.Play("Go");
        rig.Eighths(4);

        Assert.Equal(x, rig["A"].AnchoredPosition.X, 0.02f);
        Assert.Equal(y, rig["A"].AnchoredPosition.Y, 0.02f);
    }

    [Fact]
    public void What_comes_from_somewhere_ends_as_the_template_has_it()
    {
        using var rig = new CueRig("Go:\n 0.5 B pos from rest,rest-100 0.5s\n with B scale from rest*0.25 0.5s OutBack");

        rig.Play("Go", delay: 1);
        Assert.Equal((new(30, -60), 0.5f), (rig["B"].AnchoredPosition, rig["B"].LocalScale.Y));

        rig.Eighths(16);
        Assert.Equal((new(30, 40), 2), (rig["B"].AnchoredPosition, rig["B"].LocalScale.Y));
        Assert.False(rig.Player.HasWork);
    }

    [Fact]
    public void A_long_frame_is_carried_over_into_the_next_entry_and_the_next_sequence()
    {
        using var rig = new CueRig(Chain);
        PlayBothAsync().Forget();

        rig.Step(2, seconds: 0.3125);
        Assert.Equal(new(100, 25), rig["A"].AnchoredPosition);

        rig.Eighths(3);
        Assert.Equal(new(75, 100), rig["A"].AnchoredPosition);

        async Task PlayBothAsync()
        {
            await rig.Play("Go");
            await rig.Play("Other");
        }
    }

    [Fact]
    public void A_tween_that_another_run_cuts_takes_its_followers_with_it()
    {
        using var rig = new CueRig(Chain);
        Task cut = rig.Play("Go");
        rig.Eighths(2);

        rig.Play("Other");
        rig.Eighths(8);

        Assert.Equal(Vector2.Zero, rig["A"].AnchoredPosition);
        Assert.True(cut.IsCompletedSuccessfully);
        rig.AssertHeard();
    }

    [Theory]
    [InlineData("A punch 0.5 1s")]
    [InlineData("A scale by 1 1s")]
    public void What_is_cut_halfway_through_a_swing_does_not_drift(string line)
    {
        using var rig = new CueRig($"Go:\n 0 {line}\nOther:\n 0 A scale.x to 3");
        rig.Play("Go");
        rig.Eighths(1);
        Assert.NotEqual(1, rig["A"].LocalScale.Y);

        rig.Play("Other");

        Assert.Equal(new(3, 1, 1), rig["A"].LocalScale);
    }

    [Fact]
    public void Waiting_code_goes_on_only_after_all_players_have_ticked()
    {
        using var rig = new CueRig("Go:\n 0.25 wait");
        var inner = rig.Root.Node.FindDeep("Inner")!.SceneObject.Get<CuePlayer>()!;
        Task<float> seen = LookAfterAsync(rig.Play("Go"));
        inner.PlayInstant(CueKey.Of("Hop"));

        rig.Eighths(2);

        Assert.True(seen.IsCompleted);
        Assert.Equal(5, rig.Finish(seen));

        async Task<float> LookAfterAsync(Task played)
        {
            await played;
            return inner.Node.LocalPosition.Y;
        }
    }

    [Fact]
    public void What_follows_a_nested_sequence_loses_no_time()
    {
        using var rig = new CueRig(
            "Go:\n 0.0625 Inner play Hop\n after play Own\n after A y to 80 1s Linear\nOwn:\n 0.0625 wait");

        rig.Play("Go");
        rig.Eighths(6);

        Assert.Equal(10, rig["A"].AnchoredPosition.Y);
        Assert.Equal(1.625f, rig.Player.LengthOf(CueKey.Of("Go")));
    }

    [Fact]
    public void A_loop_keeps_its_beat_without_allocating_and_is_awaited_for_one_round()
    {
        using var rig = new CueRig("Go: loop\n 0 A x 0 to 90 0.5625s Linear\n 0 Inner play Hop\n 0 B punch 0.2 0.3s");

        Task firstRound = rig.Play("Go");
        rig.Eighths(5);
        Assert.True(firstRound.IsCompletedSuccessfully);

        rig.Eighths(90);
        Assert.Equal(10, rig["A"].AnchoredPosition.X, 0.01f);
        Assert.Equal(0, Allocations.Of(() => rig.Eighths(20)));
    }

    [Fact]
    public void A_random_start_leaves_out_the_notifications_before_it_and_lands_the_rest_in_clock_order()
    {
        Rng.Shared = new(seed: 1);
        using var rig = new CueRig("Idle: loop auto random\n 0 notify Round\n 0.001 A x to 2\n 0 A x to 1\n 30 wait");

        Assert.Equal(2, rig["A"].AnchoredPosition.X);
        rig.AssertHeard();

        rig.Eighths(240);
        rig.AssertHeard("Round");
    }

    [Fact]
    public void Fast_forwarding_lands_everything_and_notifies_but_starts_no_show()
    {
        using var rig = new CueRig("""
            Go:
              0      A x to 100 1s
              0      A y to 100 1s meanwhile
              after  B hide
              2      B taps off
              2      Sparks burst
              2      Inner play Hop
              after  A color to Ivory 1s
              after  notify Done
            """, """<rect slot="Sparks"><ParticleSystem playOnEnable="false"/></rect>""");
        Task played = rig.Play("Go");
        rig.Eighths(1);

        rig.Player.FastForward();
        rig.AssertHeard("Done");
        rig.Step();

        Assert.True(played.IsCompletedSuccessfully);
        Assert.Equal(new(100, 0), rig["A"].AnchoredPosition);
        Assert.Equal(new Color32(0xFF, 0xF8, 0xE9, 0xFF), (Color32)rig["A"].SceneObject.Get<UISolid>()!.color);
        Assert.False(rig["B"].SceneObject.ActiveSelf || rig["B"].SceneObject.Get<Clickable>()!.IsInteractableSelf());
        Assert.False(rig["Sparks"].SceneObject.Get<ParticleSystem>()!.IsPlaying);
        Assert.False(rig.Player.HasWork);
    }

    [Fact]
    public void A_screen_that_is_closed_halfway_stops_and_gives_back_the_dim()
    {
        using var rig = new CueRig("Go:\n 0 dim on\n 0 A x to 80 1s Linear");
        Task played = rig.Play("Go");
        rig.Eighths(2);
        Assert.True(rig.Witness.Dim.Any);

        rig.Root.SetActive(false);
        Assert.False(played.IsCompleted);
        rig.Eighths(8);

        Assert.True(played.IsCanceled);
        Assert.Equal((false, 20), (rig.Witness.Dim.Any, rig["A"].AnchoredPosition.X));
    }

    [Fact]
    public void A_receiver_may_destroy_the_screen()
    {
        using var log = new LogCapture();
        using var rig = new CueRig("Go:\n 0.1 notify Close\n 0.1 A x to 80 1s");
        rig.Witness.OnHeard = rig.Root.DestroyNow;

        Task played = rig.Play("Go");
        rig.Eighths(2);

        Assert.True(played.IsCanceled);
        Assert.Empty(log.Messages);
    }

    [Fact]
    public void An_entry_that_fails_cancels_its_own_run_only()
    {
        using var log = new LogCapture();
        using var rig = new CueRig(Chain + "\nBad:\n 0.1 B x to 1 1s");
        Task good = rig.Play("Go"), bad = rig.Play("Bad");

        rig["B"].SceneObject.DestroyNow();
        rig.Eighths(8);

        Assert.True(good.IsCompletedSuccessfully && bad.IsCanceled);
        Assert.Contains("Screen: an entry failed to fire", log.Messages[0]);
        Assert.Contains("[CueBindings] Screen: slot 1 is missing", log.Messages[1]);
    }

    [Fact]
    public void Parameters_are_read_when_their_entry_fires_and_a_wrong_one_is_logged()
    {
        using var log = new LogCapture();
        using var rig = new CueRig("Go:\n 0 A pos to $Far\n 0 A color to $Tint\n 0 B x to $Far");
        rig.Player.Params.SetVector2(CueWitness.Param.Far, 3, 4);
        rig.Player.Params.SetColor(CueWitness.Param.Tint, new(255, 0, 0, 0));

        Assert.True(rig.Play("Go").IsCompletedSuccessfully);

        Assert.Equal((new(3, 4), new(1, 0, 0, 1)), (rig["A"].AnchoredPosition, rig["A"].SceneObject.Get<UISolid>()!.color));
        log.AssertOnly("was parked as Vector2, but AnchorX reads a Float");
    }

    [Fact]
    public void A_start_at_the_next_tick_counts_from_that_tick()
    {
        using var rig = new CueRig(Chain);

        rig.Player.PlayAsync(CueKey.Of("Go"), CueStart.NextTick);
        rig.Eighths(2);

        Assert.Equal(25, rig["A"].AnchoredPosition.X);
        Assert.True(rig.Player.IsPlaying(CueKey.Of("Go")));
    }

    [Fact]
    public void A_button_exit_is_waited_for()
    {
        using var rig = new CueRig("Go:\n 0 Ok enable ButtonExit\n after notify Gone",
            """<rect slot="Ok"><CanvasGroup/><ButtonExit enabled="false" exit="Button_Exit"/></rect>""");

        Task played = rig.Play("Go");
        rig.Step();
        rig.AssertHeard();

        rig.Finish(played);
        Assert.Equal(0, rig["Ok"].SceneObject.Get<CanvasGroup>()!.Alpha);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Typing_is_waited_for_unless_the_sequence_is_hurried(bool isHurried)
    {
        using var rig = new CueRig("Go:\n 0.1 Speech type $Line\n after notify Said",
            """<rect slot="Speech"><LText/><TextTyper/><TypeWriter textTyper="."/></rect>""");
        rig.Player.Params.SetText(CueWitness.Param.Line, TextForm.Literal("A rather long line, for a cat."));
        Task played = rig.Play("Go");

        if (isHurried) rig.Player.FastForward();
        rig.Step(12);
        Assert.Equal(isHurried, played.IsCompleted);

        rig.Finish(played);
        rig.AssertHeard("Said");
        Assert.False(rig["Speech"].SceneObject.Get<TextTyper>()!.IsTyping);
    }

    [Fact]
    public void States_are_the_ends_of_sequences()
    {
        using var rig = new CueRig(Chain,
            """<rect slot="States"><StateElement_CuePlayer_Seq target=".." seqs="Other Go"/></rect>""");
        var element = rig["States"].SceneObject.Get<StateElement>()!;

        element.SetState(1);
        Assert.Equal(new(100, 100), rig["A"].AnchoredPosition);

        element.TransitionTo(0);
        rig.Eighths(2);
        Assert.Equal(new(50, 100), rig["A"].AnchoredPosition);
    }

    [Theory]
    [InlineData("0 A x to 1 1s\n 0 B hide", true)]
    [InlineData("0 A x to $Far", false)]
    [InlineData("0 haptic Light", false)]
    public void Only_a_sheet_of_pure_looks_stays_on_an_inert_copy(string lines, bool isInert)
    {
        using var rig = new CueRig($"Go:\n {lines}");

        Assert.Equal(isInert, InertCopy.Keeps(rig.Player));
    }
}
