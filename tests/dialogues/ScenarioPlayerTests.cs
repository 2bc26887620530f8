/*
 * Checks that ScenarioPlayer runs a scene from start to end and cleans up however it stops. Some
 * tests hand whole scenes to FlowBreaker, others play short scripts in a Theatre and step time by
 * hand. The task returned by PlayAsync tells the outcome: completed, canceled by Skip, or failed
 * with an exception. The tests also watch what a scene borrows while it runs, such as the camera,
 * the music, holds and the interruption barrier, because these must be given back.
 */
using Lanternloft.Devtools;
using Lanternloft.Dialogues;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Tests.Dialogues;

[Collection(typeof(SharedState))]
public sealed class ScenarioPlayerTests
{
    static readonly ScenarioCommand _show = Cmd.DialogShow.Instance;

    [Fact]
    public void No_scene_in_the_box_gets_stuck() =>
        FlowBreaker.Run(stage => SceneShelf.SceneAsync(stage.Scopes.Home), "Choice2", "Continue");

    [Fact]
    public void No_scene_with_poses_gets_stuck() =>
        FlowBreaker.Run(stage => SceneShelf.PosesAsync(stage.Scopes.Home), "Continue");

    [Fact]
    public void A_question_that_comes_up_in_a_scene_can_be_answered()
    {
        using var stage = new HomeStage();
        // The scene is left running on its own, so the question has to come up over a dialog that
        // is in progress.
        SceneShelf.SceneAsync(stage.Scopes.Home).Forget();
        stage.Pass(2);
        Task<bool> answer = stage.Get<ModalOpener>().PromptAsync(ModalForm.Notice(TK(Lines.Common.Ask_Quit)));
        var yes = new WalkTarget("YesButton");
        stage.StepUntil(() => yes.WhyNotReachable() is null);
        // The click goes to a point on the screen and not straight to the button, so a layer of
        // the scene lying over it would catch the click.
        stage.Click(yes.Point);

        Assert.True(stage.Finish(answer));
    }

    [Fact]
    public void No_close_up_gets_stuck() => FlowBreaker.Run(stage => SceneShelf.VisitorAsync(stage.Scopes.Home), "Continue");

    [Fact]
    public void No_tutorial_gets_stuck() =>
        FlowBreaker.Run(stage => SceneShelf.TutorialAsync(stage.Scopes.Home), "PointerGuideLayer/HitArea", "Continue");

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_scene_skipped_at_any_moment_leaves_nothing_behind(bool closeUp)
    {
        using var log = new LogCapture();
        using var theatre = new Theatre();
        (HomeStage stage, ScenarioPlayer player) = (theatre.Stage, theatre.Player);
        ICameraHandler? driver = stage.Get<Cameraman>().Owner;
        // Round n plays the scene for n frames of 0.1 s and then skips it, so the skip falls on
        // frame 0, 1, 2 and so on. The loop ends with the first round long enough for the scene to
        // finish by itself.
        for (int frames = 0; ; frames++)
        {
            // Decorating changes the scene's own command list, so each round loads the scene again
            // instead of wrapping it twice.
            Scenario scene = ScenarioLoader.Load(Theatre.Shelf);
            scene.Commands.DecorateCatZoom(CatType.Rock, ScenarioMetadata.CreateDefaultForCatMission()).DecorateScreenDim();
            Task run = player.PlayAsync(scene, closeUp ? DialogForm.Zoom_Cat(CatType.Rock) : Theatre.Two);
            for (int frame = 0; frame < frames; frame++)
            {
                // Reading on and answering in each frame keeps the scene moving, so later rounds
                // get past its lines and questions.
                player.DialogPanel?.Proceed();
                if (theatre.Part<Clickable>("Choice1") is { } cell && cell.IsInteractable()) cell.ProxyClick();
                stage.Step(seconds: 0.1);
            }
            if (run.IsCompletedSuccessfully) break;

            player.Skip();
            // The panel must be down as soon as Skip returns, before another frame runs.
            Assert.False(player.DialogPanel?.IsActive ?? false);
            // A second of further frames gives leftover animations or continuations time to show
            // up before the checks.
            stage.Step(10, seconds: 0.1);

            Assert.True(run.IsCanceled, $"After {frames} frames it ended as {run.Status}.");
            Assert.Empty(TakenHolds.All);
            Assert.DoesNotContain(stage.Root.DialogRoot, child => child.SceneObject.ActiveSelf);
            Assert.False(BgmPlayer.Contains(ScenarioCommandUtils.CatThemeToken));
            Assert.Equal(driver, stage.Get<Cameraman>().Owner);
            // Rounds count from 0, so after round 0 there must be one cleanup: a skip cleans up
            // exactly once.
            Assert.Equal(frames + 1, theatre.Cleanups);
        }
        Assert.Empty(log.Messages);
    }

    [Fact]
    public void One_scene_plays_at_a_time_but_the_next_may_follow_a_skip_at_once()
    {
        using var theatre = new Theatre();
        Task first = theatre.Play(Theatre.Two, new Cmd.Delay(9));
        Assert.True(theatre.Get<InterruptionBarrier>());
        // The refusal comes as a failed task and not as a thrown exception, and it leaves the
        // first scene running, as the skip below still cancels that one.
        Assert.Equal("Already playing.", theatre.Play(Theatre.Two).Exception!.InnerException!.Message);

        theatre.Player.Skip();
        // No frame passes between the skip and this call, so Skip must free the player before it
        // returns.
        theatre.Stage.Finish(theatre.Play(Theatre.Two, new Cmd.Delay(0.1f)));
        Assert.True(first.IsCanceled);
    }

    [Fact]
    public void Failures_reach_the_caller_and_free_the_player()
    {
        using var theatre = new Theatre();
        // The failures are there as soon as Play returns, without a step of the stage. If one of
        // them left the player taken, the next call would fail with "Already playing." instead.
        Assert.Contains("not a dialog", theatre.Play(Theatre.Two with { Address = Address.Spinner }).Exception!.Message);
        Assert.Contains("NonogramStopFx", theatre.Play(Theatre.Two, Cmd.NonogramStopFx.All).Exception!.Message);
        Assert.Contains("not shown", theatre.Play(Theatre.Two, Cmd.Text.Left(0)).Exception!.Message);

        Assert.False(theatre.Get<InterruptionBarrier>());
        // A canceled task inside an Await command does not cancel the scene, which goes on and
        // completes.
        Assert.True(
            theatre.Play(Theatre.Two, new Cmd.Await(_ => Task.FromCanceled(new(canceled: true)))).IsCompletedSuccessfully);
    }

    [Theory]
    [InlineData(false, "answer after")]
    [InlineData(true, "after")]
    public void An_answer_plays_before_the_scene_goes_on_unless_it_was_asked_within_one_step(bool inMulti, string expected)
    {
        using var theatre = new Theatre();
        List<string> played = [];
        // Choice2 belongs to the second response, the one that records "answer". Within a Multi
        // the question is still asked and answered, but the response is not played.
        ScenarioCommand ask = new Cmd.Branch(2, [3, 6], [[], [new Cmd.Action(() => played.Add("answer"))]]);
        Task run =
            theatre.Play(Theatre.Two, _show, inMulti ? new Cmd.Multi(ask) : ask, new Cmd.Action(() => played.Add("after")));

        theatre.Stage.StepUntil(() => theatre.Part<Clickable>("Choice2")?.IsInteractable() ?? false);
        theatre.Stage.Click(theatre.Part<Clickable>("Choice2")!);
        theatre.Stage.Finish(run);
        Assert.Equal(expected, string.Join(' ', played));
    }

    [Fact]
    public void The_camera_can_be_taken_twice_under_one_token_and_is_given_back()
    {
        using var log = new LogCapture();
        using var theatre = new Theatre();
        var cameraman = theatre.Get<Cameraman>();
        ICameraHandler? before = cameraman.Owner;
        ScenarioCommand Focus(float y) =>
            new Cmd.CameraAcquireForFocus(
                Cmd.CameraToken.FocusPencilStore, CameraMove.Travel, 0.2f, new(2, y), CameraSize.Tall(4));

        // The second Focus takes the token that the first one holds and sends the camera on to y =
        // 9. The release names another token, so it must leave the camera alone and be logged.
        Task run =
            theatre.Play(Theatre.Two, Focus(5), Focus(9), new Cmd.CameraRelease(Cmd.CameraToken.FocusCat), new Cmd.Delay(1));
        theatre.Stage.Pass(0.5);
        Assert.Equal(new Vector2(2, 9), cameraman.Camera.Node.Position.AsVector2());

        theatre.Stage.Finish(run);
        // No command releases the pencil store's token, so the end of the scene has to give the
        // camera back.
        Assert.Equal(before, cameraman.Owner);
        log.AssertOnly("Released a camera token not held - token=FocusCat");
    }

    [Theory]
    [InlineData(OtherlandEntranceStage.Hiding, false)]
    [InlineData(OtherlandEntranceStage.Obstructing, true)]
    [InlineData(OtherlandEntranceStage.Open, false)]
    public void The_voice_speaks_only_at_a_shut_gate(OtherlandEntranceStage gate, bool speaks)
    {
        using var theatre = new Theatre();
        HomeStage stage = theatre.Stage;
        Task message = stage.Get<DivineMessagePlayer>().PlayMessageForEntranceStageAsync(gate, ducking: false);
        stage.Pass(1);
        // A message that has nothing to say is complete within the second, while a spoken one is
        // still running, so the unfinished task marks speech.
        Assert.Equal(speaks, !message.IsCompleted);
        Assert.Equal(speaks, WalkTarget.WhyNothingReads("Not yet.") is null);
    }
}
