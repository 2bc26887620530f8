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
        using var stage = new CueStage($"Go:\n {lines}");

        stage.Play("Go");
        stage.Eighths(4);

        Assert.Equal(x, stage["A"].AnchoredPosition.X, 0.02f);
        Assert.Equal(y, stage["A"].AnchoredPosition.Y, 0.02f);
    }

    [Fact]
    public void What_comes_from_somewhere_ends_as_the_template_has_it()
    {
        using var stage = new CueStage("Go:\n 0.5 B pos from rest,rest-100 0.5s\n with B scale from rest*0.25 0.5s OutBack");

        stage.Play("Go", delay: 1);
        Assert.Equal((new(30, -60), 0.5f), (stage["B"].AnchoredPosition, stage["B"].LocalScale.Y));

        stage.Eighths(16);
        Assert.Equal((new(30, 40), 2), (stage["B"].AnchoredPosition, stage["B"].LocalScale.Y));
        Assert.False(stage.Player.HasWork);
    }

    [Fact]
    public void A_long_frame_is_carried_over_into_the_next_entry_and_the_next_sequence()
    {
        using var stage = new CueStage(Chain);
        PlayBothAsync().Forget();

        stage.Step(2, seconds: 0.3125);
        Assert.Equal(new(100, 25), stage["A"].AnchoredPosition);

        stage.Eighths(3);
        Assert.Equal(new(75, 100), stage["A"].AnchoredPosition);

        async Task PlayBothAsync()
        {
            await stage.Play("Go");
            await stage.Play("Other");
        }
    }

    [Fact]
    public void A_tween_that_another_run_cuts_takes_its_followers_with_it()
    {
        using var stage = new CueStage(Chain);
        Task cut = stage.Play("Go");
        stage.Eighths(2);

        stage.Play("Other");
        stage.Eighths(8);

        Assert.Equal(Vector2.Zero, stage["A"].AnchoredPosition);
        Assert.True(cut.IsCompletedSuccessfully);
        stage.AssertHeard();
    }

    [Theory]
    [InlineData("A punch 0.5 1s")]
    [InlineData("A scale by 1 1s")]
    public void What_is_cut_halfway_through_a_swing_does_not_drift(string line)
    {
        using var stage = new CueStage($"Go:\n 0 {line}\nOther:\n 0 A scale.x to 3");
        stage.Play("Go");
        stage.Eighths(1);
        Assert.NotEqual(1, stage["A"].LocalScale.Y);

        stage.Play("Other");

        Assert.Equal(new(3, 1, 1), stage["A"].LocalScale);
    }

    [Fact]
    public void Waiting_code_goes_on_only_after_all_players_have_ticked()
    {
        using var stage = new CueStage("Go:\n 0.25 wait");
        var inner = stage.Root.Node.FindDeep("Inner")!.SceneObject.Get<CuePlayer>()!;
        Task<float> seen = LookAfterAsync(stage.Play("Go"));
        inner.PlayInstant(CueKey.Of("Hop"));

        stage.Eighths(2);

        Assert.True(seen.IsCompleted);
        Assert.Equal(5, stage.Finish(seen));

        async Task<float> LookAfterAsync(Task played)
        {
            await played;
            return inner.Node.LocalPosition.Y;
        }
    }

    [Fact]
    public void What_follows_a_nested_sequence_loses_no_time()
    {
        using var stage = new CueStage(
            "Go:\n 0.0625 Inner play Hop\n after play Own\n after A y to 80 1s Linear\nOwn:\n 0.0625 wait");

        stage.Play("Go");
        stage.Eighths(6);

        Assert.Equal(10, stage["A"].AnchoredPosition.Y);
        Assert.Equal(1.625f, stage.Player.LengthOf(CueKey.Of("Go")));
    }

    [Fact]
    public void A_loop_keeps_its_beat_without_allocating_and_is_awaited_for_one_round()
    {
        using var stage = new CueStage("Go: loop\n 0 A x 0 to 90 0.5625s Linear\n 0 Inner play Hop\n 0 B punch 0.2 0.3s");

        Task firstRound = stage.Play("Go");
        stage.Eighths(5);
        Assert.True(firstRound.IsCompletedSuccessfully);

        stage.Eighths(90);
        Assert.Equal(10, stage["A"].AnchoredPosition.X, 0.01f);
        Assert.Equal(0, Allocations.Of(() => stage.Eighths(20)));
    }

    [Fact]
    public void A_random_start_leaves_out_the_notifications_before_it_and_lands_the_rest_in_clock_order()
    {
        Rng.Shared = new(seed: 1);
        using var stage = new CueStage("Idle: loop auto random\n 0 notify Round\n 0.001 A x to 2\n 0 A x to 1\n 30 wait");

        Assert.Equal(2, stage["A"].AnchoredPosition.X);
        stage.AssertHeard();

        stage.Eighths(240);
        stage.AssertHeard("Round");
    }

    [Fact]
    public void Fast_forwarding_lands_everything_and_notifies_but_starts_no_show()
    {
        using var stage = new CueStage("""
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
        Task played = stage.Play("Go");
        stage.Eighths(1);

        stage.Player.FastForward();
        stage.AssertHeard("Done");
        stage.Step();

        Assert.True(played.IsCompletedSuccessfully);
        Assert.Equal(new(100, 0), stage["A"].AnchoredPosition);
        Assert.Equal(new Color32(0xFF, 0xF8, 0xE9, 0xFF), (Color32)stage["A"].SceneObject.Get<UISolid>()!.color);
        Assert.False(stage["B"].SceneObject.ActiveSelf || stage["B"].SceneObject.Get<Clickable>()!.IsInteractableSelf());
        Assert.False(stage["Sparks"].SceneObject.Get<ParticleSystem>()!.IsPlaying);
        Assert.False(stage.Player.HasWork);
    }

    [Fact]
    public void A_screen_that_is_closed_halfway_stops_and_gives_back_the_dim()
    {
        using var stage = new CueStage("Go:\n 0 dim on\n 0 A x to 80 1s Linear");
        Task played = stage.Play("Go");
        stage.Eighths(2);
        Assert.True(stage.Witness.Dim.Any);

        stage.Root.SetActive(false);
        Assert.False(played.IsCompleted);
        stage.Eighths(8);

        Assert.True(played.IsCanceled);
        Assert.Equal((false, 20), (stage.Witness.Dim.Any, stage["A"].AnchoredPosition.X));
    }

    [Fact]
    public void A_receiver_may_destroy_the_screen()
    {
        using var log = new LogCapture();
        using var stage = new CueStage("Go:\n 0.1 notify Close\n 0.1 A x to 80 1s");
        stage.Witness.OnHeard = stage.Root.DestroyNow;

        Task played = stage.Play("Go");
        stage.Eighths(2);

        Assert.True(played.IsCanceled);
        Assert.Empty(log.Messages);
    }

    [Fact]
    public void An_entry_that_fails_cancels_its_own_run_only()
    {
        using var log = new LogCapture();
        using var stage = new CueStage(Chain + "\nBad:\n 0.1 B x to 1 1s");
        Task good = stage.Play("Go"), bad = stage.Play("Bad");

        stage["B"].SceneObject.DestroyNow();
        stage.Eighths(8);

        Assert.True(good.IsCompletedSuccessfully && bad.IsCanceled);
        Assert.Contains("Screen: an entry failed to fire", log.Messages[0]);
        Assert.Contains("[CueBindings] Screen: slot 1 is missing", log.Messages[1]);
    }

    [Fact]
    public void Parameters_are_read_when_their_entry_fires_and_a_wrong_one_is_logged()
    {
        using var log = new LogCapture();
        using var stage = new CueStage("Go:\n 0 A pos to $Far\n 0 A color to $Tint\n 0 B x to $Far");
        stage.Player.Params.SetVector2(CueWitness.Param.Far, 3, 4);
        stage.Player.Params.SetColor(CueWitness.Param.Tint, new(255, 0, 0, 0));

        Assert.True(stage.Play("Go").IsCompletedSuccessfully);

        Assert.Equal((new(3, 4), new(1, 0, 0, 1)), (stage["A"].AnchoredPosition, stage["A"].SceneObject.Get<UISolid>()!.color));
        log.AssertOnly("was parked as Vector2, but AnchorX reads a Float");
    }

    [Fact]
    public void A_start_at_the_next_tick_counts_from_that_tick()
    {
        using var stage = new CueStage(Chain);

        stage.Player.PlayAsync(CueKey.Of("Go"), CueStart.NextTick);
        stage.Eighths(2);

        Assert.Equal(25, stage["A"].AnchoredPosition.X);
        Assert.True(stage.Player.IsPlaying(CueKey.Of("Go")));
    }

    [Fact]
    public void A_button_exit_is_waited_for()
    {
        using var stage = new CueStage("Go:\n 0 Ok enable ButtonExit\n after notify Gone",
            """<rect slot="Ok"><CanvasGroup/><ButtonExit enabled="false" exit="Button_Exit"/></rect>""");

        Task played = stage.Play("Go");
        stage.Step();
        stage.AssertHeard();

        stage.Finish(played);
        Assert.Equal(0, stage["Ok"].SceneObject.Get<CanvasGroup>()!.Alpha);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Typing_is_waited_for_unless_the_sequence_is_hurried(bool isHurried)
    {
        using var stage = new CueStage("Go:\n 0.1 Speech type $Line\n after notify Said",
            """<rect slot="Speech"><LText/><TextTyper/><TypeWriter textTyper="."/></rect>""");
        stage.Player.Params.SetText(CueWitness.Param.Line, TextForm.Literal("A rather long line, for a cat."));
        Task played = stage.Play("Go");

        if (isHurried) stage.Player.FastForward();
        stage.Step(12);
        Assert.Equal(isHurried, played.IsCompleted);

        stage.Finish(played);
        stage.AssertHeard("Said");
        Assert.False(stage["Speech"].SceneObject.Get<TextTyper>()!.IsTyping);
    }

    [Fact]
    public void States_are_the_ends_of_sequences()
    {
        using var stage = new CueStage(Chain,
            """<rect slot="States"><StateElement_CuePlayer_Seq target=".." seqs="Other Go"/></rect>""");
        var element = stage["States"].SceneObject.Get<StateElement>()!;

        element.SetState(1);
        Assert.Equal(new(100, 100), stage["A"].AnchoredPosition);

        element.TransitionTo(0);
        stage.Eighths(2);
        Assert.Equal(new(50, 100), stage["A"].AnchoredPosition);
    }

    [Theory]
    [InlineData("0 A x to 1 1s\n 0 B hide", true)]
    [InlineData("0 A x to $Far", false)]
    [InlineData("0 haptic Light", false)]
    public void Only_a_sheet_of_pure_looks_stays_on_an_inert_copy(string lines, bool isInert)
    {
        using var stage = new CueStage($"Go:\n {lines}");

        Assert.Equal(isInert, InertCopy.Keeps(stage.Player));
    }
}
