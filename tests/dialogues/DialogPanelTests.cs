/*
 * Plays short scripts in a Theatre and looks at what the dialog panel shows. Play starts a scene
 * and returns its task; the test then moves time on by hand with Step, Pass or StepUntil, gives
 * input with ReadOn, Tap or Click, and finds parts of the panel by name. Since the stage moves
 * just when told to, the waits in seconds are part of what is tested. Both forms are covered: the
 * box with two speakers and the close-up with its bubbles.
 */
using Lanternloft.Content;
using Lanternloft.Dialogues;
using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.Text;
using Lanternloft.UI;
using Bubble = Lanternloft.Dialogues.DialogPanel_Zoom_Channel.Bubble;

namespace Lanternloft.Tests.Dialogues;

/// <summary>
/// Classes in one xUnit collection do not run side by side, which matters because scenes work on
/// shared state.
/// </summary>
[Collection(typeof(SharedState))]
public sealed class DialogPanelTests
{
    /// <summary>
    /// The long delay keeps a scene, and so its panel, open while a test looks at it.
    /// </summary>
    static readonly ScenarioCommand _show = Cmd.DialogShow.Instance, _stay = new Cmd.Delay(60);

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_counters_of_the_home_make_way_for_a_close_up_however_it_ends(bool isSkipped)
    {
        using var theatre = new Theatre();
        var hud = theatre.Get<Hud>();
        hud.SetHomeUp(true);
        Task scene = theatre.Play(DialogForm.Zoom_FirstFloor(), _show, new Cmd.Delay(1), Cmd.DialogHide.Instance);

        // Half a second in, the scene is within its one-second delay, so the panel is up in both
        // cases.
        theatre.Stage.Pass(0.5);
        Assert.False(hud.ShowsTheHome);
        // A skip never reaches the DialogHide command, so the counters must come back by another
        // way than in the unskipped run.
        if (isSkipped) theatre.Player.Skip();
        theatre.Stage.StepUntil(() => scene.IsCompleted);

        Assert.True(hud.ShowsTheHome);
    }

    [Fact]
    public void Whoever_speaks_is_lit_and_named_and_the_other_is_unseen_or_grey()
    {
        using var theatre = new Theatre();
        _ = theatre.Play(Theatre.Two, _show, Cmd.Text.Left(0), Cmd.Text.Right(1));
        (float Shade, float Alpha, float Tag) Look(string side, string figure) => (
            theatre.Part<ColorGroup>($"{side}/{figure}")!.Color.R, theatre.Part<ColorGroup>($"{side}/{figure}")!.Color.A,
            theatre.Part<CanvasGroup>($"{side}/NameTag")!.Alpha);

        theatre.Stage.Pass(1);
        // The cat on the right has not spoken yet, so it is unseen: its alpha is 0 although its
        // shade is a full 1.
        Assert.Equal(((1, 1, 1), (1, 0, 0)), (Look("Left", "Portrait"), Look("Right", "Cat")));

        theatre.ReadOn();
        theatre.Stage.Pass(0.5);
        // Having spoken, the left figure stays visible but darkens to 0.617 and loses its name
        // tag.
        Assert.Equal(((0.617f, 1, 0), (1, 1, 1)), (Look("Left", "Portrait"), Look("Right", "Cat")));
    }

    [Fact]
    public void One_of_the_folk_waves_and_then_talks_only_while_its_line_is_typed()
    {
        using var theatre = new Theatre();
        _ = theatre.Play(Theatre.Two, _show, Cmd.Text.Left(0), Cmd.Text.Left(0));
        // The figure waves although its first line has begun; talking is tested on the second
        // line, once the wave is over.
        theatre.Stage.Pass(0.5);
        FolkFigure figure = theatre.Part<FolkFigure>("Left/Portrait")!;
        Assert.Equal(SwfSequenceId.Of("Wave"), figure.Doing);

        theatre.Stage.Pass(4);
        Assert.Equal(FolkFigure.Idle, figure.Doing);
        theatre.ReadOn();
        theatre.Stage.Step(2);
        Assert.Equal(FolkFigure.Talk, figure.Doing);

        // Escape comes while the second line is being typed, and one frame later the figure is
        // idle.
        theatre.Stage.Tap(Key.Escape);
        theatre.Stage.Step();
        Assert.Equal(FolkFigure.Idle, figure.Doing);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Enter_reads_on_in_the_box_and_in_a_close_up(bool isCloseUp)
    {
        using var theatre = new Theatre();
        Task scene = theatre.Play(isCloseUp ? DialogForm.Zoom_Cat(CatType.Rock) : Theatre.Two, _show, Cmd.Text.Left(0));
        // Enter is tapped once the line is fully typed and waits for the reader. The part that
        // waits has another name in each form.
        theatre.Stage.StepUntil(() => theatre.IsWaiting(isCloseUp ? "Channel1/Speech" : "Box"));

        theatre.Stage.Tap(Key.Enter);
        theatre.Stage.Pass(1);

        // The line is the last command, so a finished scene proves that Enter was taken as reading
        // on.
        Assert.True(scene.IsCompletedSuccessfully);
    }

    [Fact]
    public void Taps_reach_the_screen_below_a_line_that_finished_by_itself()
    {
        using var theatre = new Theatre();
        int clicks = 0;
        var button = theatre.Stage.Show<Clickable>("Button", theatre.Stage.Root.ActivityRoot);
        button.OnClick += _ => clicks++;
        // The delay after the line keeps the box open, so the second click passes through an open
        // box and not through an empty screen.
        _ = theatre.Play(Theatre.Two, _show, Cmd.Text.Left(0, autoFinish: true), _stay);

        theatre.Stage.Pass(0.5);
        theatre.Stage.Click(button);
        theatre.Stage.Pass(0.5);
        // The line is still busy at this time, so the box catches the tap before it gets to the
        // button below.
        Assert.Equal(0, clicks);
        theatre.Stage.Click(button);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void A_box_shown_again_has_its_speakers_and_follows_its_frame()
    {
        using var theatre = new Theatre();
        RectNode frame = theatre.Stage.Add<UISolid>(10, 10).Rect!;
        // The panel is hidden and shown again before the pose and the line, so the speaker must be
        // set up a second time.
        _ = theatre.Play(
            DialogForm.Solo(ScenarioChannel.Right, NpcKey.PencilGuy, DialogPlacement.On(frame).Raised(12).Raised(3)),
            _show, Cmd.DialogHide.Instance, _show, new Cmd.DialogCharPose(ScenarioChannel.Right, 2), Cmd.Text.Right(0));
        theatre.Stage.Pass(1.5);
        // The frame moves after the box has been placed, so the box must follow it and not keep
        // its first position.
        frame.AnchoredPosition = new(0, 200);
        theatre.Stage.Step();

        // Raises add up: 12 and 3 put the box 15 above the frame.
        Assert.Equal(15, frame.ToLocal(theatre.Part<RectNode>("Dialog")!.Position).Y, precision: 1);
        Assert.Equal("Captain Stub", theatre.Part<LText>("Right/Name")!.ShownText);
        Assert.NotNull(theatre.Part<UIIcon>("PencilRainbow"));
    }

    [Fact]
    public void Bubbles_take_turns_and_step_back_for_a_question()
    {
        using var theatre = new Theatre();
        _ = theatre.Play(
            DialogForm.Zoom_Cat(CatType.Rock), _show, Cmd.Text.Right(1), Cmd.Text.Left(0), new Cmd.Branch(2, [3, 6], [[], []]));
        (Bubble, Bubble) States() => (
            ((DialogPanel_Zoom)theatre.Player.DialogPanel!).GetChannel(ScenarioChannel.Left).State,
            ((DialogPanel_Zoom)theatre.Player.DialogPanel!).GetChannel(ScenarioChannel.Right).State);

        theatre.ReadOn();
        theatre.Stage.Step(2);
        // Two frames after reading on, the left bubble is up while the right one is still on its
        // way out, so the two overlap in time.
        Assert.Equal((Bubble.Up, Bubble.Leaving), States());
        theatre.Stage.Pass(0.5);
        // The speech frame starts at the height of the sitting cat's head, which keeps the bubble
        // off its face.
        Assert.Equal(
            CatZoomFraming.TopScreenFraction(CatType.Rock, CatPoseType.Sit),
            theatre.Part<RectNode>("SpeechFrame")!.AnchorMin.Y, 3);

        theatre.ReadOn();
        theatre.Stage.Pass(0.45);
        // The question moves the left bubble back but keeps it, while the right one is gone.
        // Answers come in one after the other: the first exists but takes no clicks yet, and the
        // second is not there.
        Assert.Equal((Bubble.Back, Bubble.None), States());
        Assert.False(theatre.Part<Clickable>("Choice1")!.IsInteractable());
        Assert.Null(theatre.Part<Clickable>("Choice2"));

        theatre.Stage.Pass(0.6);
        Assert.True(theatre.Part<Clickable>("Choice2")!.IsInteractable());
    }

    /// <summary>
    /// The number goes by the place on screen and not by the name: in the box key 1 picks Choice2,
    /// in a close-up key 2 does. Enter and Space choose nothing between two answers, but Enter
    /// takes a lone one.
    /// </summary>
    [Theory]
    [InlineData(false, 2, Key.Digit1, "Choice2")]
    [InlineData(false, 2, Key.Digit2, "Choice1")]
    [InlineData(true, 2, Key.Digit2, "Choice2")]
    [InlineData(false, 2, Key.Enter, null)]
    [InlineData(true, 2, Key.Space, null)]
    [InlineData(false, 1, Key.Enter, "Choice1")]
    public void A_number_chooses_the_answer_in_that_place(bool isCloseUp, int answers, Key key, string? chosen)
    {
        using var theatre = new Theatre();
        ushort[] lines = [3, 6];
        // Branch gets one response for each choice; empty ones will do, since just the click
        // matters.
        _ = theatre.Play(
            isCloseUp ? DialogForm.Zoom_Cat(CatType.Rock) : Theatre.Two,
            _show, new Cmd.Branch(2, lines[..answers], [.. lines[..answers].Select(_ => Array.Empty<ScenarioCommand>())]));
        // Answers become ready one by one, so waiting for the last one means that the others can
        // be clicked too.
        theatre.Stage.StepUntil(() => theatre.Part<Clickable>($"Choice{answers}") is { } last && last.IsInteractable());
        string? clicked = null;
        for (int i = 1; i <= answers; i++) theatre.Part<Clickable>($"Choice{i}")!.OnClick += button => clicked = button.Name;

        theatre.Stage.Tap(key);

        Assert.Equal(chosen, clicked);
    }

    [Theory]
    [InlineData(540, 960, 1)]
    [InlineData(720, 960, 1)]
    [InlineData(360, 840, 1.3f)]
    public void A_visitor_enters_once_grows_on_narrow_screens_and_leaves(int width, int height, float scale)
    {
        using var theatre = new Theatre(width, height);
        var enter = new Cmd.DialogCharEnter("Mousy", "Char_Center", default, B.Template(Address.DialogChar_Mousy));
        // The visitor is told to enter twice under one name, and the anchor must still hold a
        // single child. The long delay at the end keeps the panel open, so the anchor empties
        // through the exit and not through the panel's closing.
        _ = theatre.Play(
            DialogForm.Zoom_FirstFloor(), _show, enter, enter, new Cmd.Delay(1), new Cmd.DialogCharExit("Mousy"), _stay);

        theatre.Stage.Pass(1);
        RectNode anchor = theatre.Part<RectNode>("Char_Center")!;
        // Enumerating the anchor gives its children, so Single checks the count and returns the
        // visitor to measure.
        Assert.Equal(scale, Assert.Single(anchor).LocalScale.X, precision: 3);
        theatre.Stage.Pass(1);
        Assert.Empty(anchor);
    }
}
