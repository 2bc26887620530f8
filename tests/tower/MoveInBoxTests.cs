using Lanternloft.Tower;
using Lanternloft.World;

namespace Lanternloft.Tests.Tower;

[Collection(typeof(SharedState))]
public sealed class MoveInBoxTests
{
    [Fact]
    public void A_tap_shows_the_silhouette_of_the_cat_that_waits_and_no_hand_points_at_a_box_that_stays_locked()
    {
        using var stage = new TowerStage();
        MoveInBoxActor box = stage.Tower.MoveInBox;

        stage.TapWorld(box.Node.Position.XY());
        stage.StepUntil(() => Scenes.Find<MoveInBoxBubble>() is not null);
        MoveInBoxBubble bubble = Scenes.Find<MoveInBoxBubble>()!;
        Assert.False(stage.Player.CatRepo.Has(bubble.Cat!.Value));
        Assert.True(bubble.Thumb.IsActive);

        box.HideLock();
        stage.Pass(MoveInBoxActor.TouchGuideDelaySec + 1);
        Assert.Equal((false, false), (bubble.IsActive, box.TouchGuideAsked));
    }

    [Fact]
    public void The_camera_rises_until_the_bubble_is_in_view_and_the_bubble_does_not_return_with_the_home()
    {
        using var stage = new TowerStage();
        MoveInBoxActor box = stage.Tower.MoveInBox;
        stage.LookAt(box.Node.Position.Y - stage.Camera.OrthographicSize);

        box.HandleOnTap();
        stage.StepUntil(() => Scenes.Find<MoveInBoxBubble>() is not null);
        stage.Pass(0.5);
        MoveInBoxBubble bubble = Scenes.Find<MoveInBoxBubble>()!;
        Assert.InRange(stage.Camera.WorldToScreen(bubble.Thumb.Node.Position).Y, 0, 900);

        using (stage.Get<HomeVisibilitySwitch>().Hide()) stage.Step(2);
        Assert.False(bubble.IsActive);
    }

    [Fact]
    public void The_hand_comes_after_three_quiet_seconds_and_a_touch_sends_it_away()
    {
        using var stage = new TowerStage();
        MoveInBoxActor box = stage.Tower.MoveInBox;
        stage.LookAt(box.Node.Position.Y);
        box.RestartTouchGuide(openable: true);

        stage.Pass(2);
        stage.Click(new Vector2(10, 480));
        stage.Pass(2);
        Assert.False(box.TouchGuideAsked);

        stage.Pass(1.1);
        stage.StepUntil(() => box.TouchGuide is { ActiveSelf: true });
        Assert.True(Vector2.Distance(box.TouchGuideTip, box.TouchGuide!.Node.Position.XY()) < 0.001f);

        stage.Click(new Vector2(10, 480));
        Assert.False(box.TouchGuide.ActiveSelf);
    }
}
