using Lanternloft.Dialogues;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Tests.Dialogues;

[Collection(typeof(SharedState))]
public sealed class TutorialStageTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_box_steps_back_until_the_guide_is_tapped_and_input_rests_afterwards(bool keepDim)
    {
        using var theatre = new Theatre();
        (HomeStage stage, TutorialStage tutorial) = (theatre.Stage, theatre.Get<TutorialStage>());
        var target = stage.Show<Clickable>("Button", stage.Root.PanelRoot);
        _ = theatre.Play(Theatre.Two, Cmd.DialogShow.Instance, Cmd.Text.Left(0, autoFinish: true), new Cmd.Delay(60));
        stage.Pass(4);
        var box = (DialogPanel_Simple)theatre.Player.DialogPanel!;

        bool IsLocked() => TakenHolds.Describe().Contains(nameof(TouchLock));
        int taps = 0;
        PointerGuideLayer guide = stage.Finish(tutorial.RaiseGuideAsync(target.Node, default, pointerAngle: 0));
        Task tapped = tutorial.AwaitTapAsync(guide, () => taps++, default, fadeOutSec: 0.2f, restSec: 0.5f, keepDim);
        stage.Pass(1);
        Assert.True(box.IsSteppedBack);

        stage.Click(target);
        stage.Pass(0.6);
        Assert.Equal((1, false, false, true), (taps, box.IsSteppedBack, tapped.IsCompleted, IsLocked()));

        stage.Pass(0.2);
        Assert.Equal((true, keepDim, false), (tapped.IsCompletedSuccessfully, guide.IsAlive(), IsLocked()));
    }

    [Fact]
    public void A_cancelled_wait_takes_its_guide_along()
    {
        using var theatre = new Theatre();
        HomeStage stage = theatre.Stage;
        using var cut = new CancellationTokenSource();
        Task wait = stage.Get<TutorialStage>().TapGuideAsync(stage.Show<Clickable>("Button").Node, null, cut.Token);
        stage.Pass(1);
        Assert.True(stage.Get<PointerGuider>().Guiding);

        cut.Cancel();
        stage.Step(2);
        Assert.Equal((true, false), (wait.IsCanceled, stage.Get<PointerGuider>().Guiding));
    }

    [Fact]
    public void A_block_swallows_taps_on_all_but_what_is_lifted()
    {
        using var theatre = new Theatre();
        HomeStage stage = theatre.Stage;
        int clicks = 0;
        var button = stage.Show<Clickable>("Button", stage.Root.PanelRoot);
        button.OnClick += _ => clicks++;
        int Tap()
        {
            stage.Step(2);
            stage.Click(button);
            return clicks;
        }

        TutorialStage.TapBlock block = TutorialStage.BlockTapsUnder(stage.Root.PanelRoot, TutorialLayers.Home);
        Assert.Equal(0, Tap());
        TutorialStage.Lift(button.SceneObject, TutorialLayers.Home);
        Assert.Equal(1, Tap());
        TutorialStage.Drop(button.SceneObject);
        Assert.Equal(1, Tap());
        block.Dispose();
        Assert.Equal(2, Tap());
        block.Dispose();
    }

    [Fact]
    public void A_spotlight_lets_its_targets_down_when_it_has_faded()
    {
        using var theatre = new Theatre();
        HomeStage stage = theatre.Stage;
        SceneObject target = stage.Show<Clickable>("Button", stage.Root.PopupRoot).SceneObject;
        TutorialStage.PopupSpotlight spotlight = TutorialStage.SpotlightOverPopup(stage.Root.PopupRoot, target);
        stage.Pass(1);

        spotlight.End();
        spotlight.Dispose();
        stage.Pass(0.4);
        Assert.Equal(TutorialLayers.OverPopup.Lifted, target.Get<Canvas>()!.SortingOrder);

        stage.Pass(0.4);
        Assert.Null(target.Get<SortingLift>());
        Assert.Null(stage.Root.PopupRoot.FindDeep("TutorialSpotlightDim"));
    }
}
