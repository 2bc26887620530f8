using Lanternloft.Text;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Tests.World;

public sealed class GuideShapeTests
{
    [Theory]
    [InlineData(100, 100, 0, PointerGuideFit.Drawn, 181.42f, 181.42f, true)]
    [InlineData(100, 100, 0, PointerGuideFit.Round, 140, 140, true)]
    [InlineData(100, 100, 0, PointerGuideFit.Frame, 140, 140, false)]
    [InlineData(300, 100, 120, PointerGuideFit.Drawn, 340, 160, false)]
    [InlineData(0, 0, 80, PointerGuideFit.Drawn, 120, 120, true)]
    [InlineData(0, 0, 0, PointerGuideFit.Drawn, 40, 40, false)]
    public void The_hole_clears_its_target(
        float x, float y, float least, PointerGuideFit fit, float width, float height, bool round)
    {
        (Vector2 size, bool isRound) = PointerGuideShape.Clear(x > 0 ? new Vector2(x, y) : null, new(least), fit);
        Assert.InRange(Vector2.Distance(new(width, height), size), 0, 0.01);
        Assert.Equal(round, isRound);
    }
}

[Collection(typeof(SharedState))]
public sealed class GuideTests
{
    [Fact]
    public void Only_a_tap_into_the_hole_counts_wherever_the_target_has_moved()
    {
        using var stage = new HomeStage();
        UISolid target = Target(stage);
        Task tapped = stage.Get<PointerGuider>().TapAsync(target.Node);
        stage.Pass(0.7);
        target.Rect!.SetAnchoredPosY(500);
        stage.Step(2);

        stage.Click(new Vector2(270, 480));
        stage.Tap(Key.Escape);
        stage.Pass(0.3);
        Assert.False(tapped.IsCompleted);
        Assert.DoesNotContain(PanelFrame.FindRented(), frame => frame.IsActive);
        stage.Click(target);
        stage.Pass(0.3);
        Assert.True(tapped.IsCompletedSuccessfully);
        Assert.False(stage.Get<PointerGuider>().Guiding);
    }

    [Fact]
    public void A_kept_dim_outlasts_the_tap_and_overtakes_a_hop()
    {
        using var stage = new HomeStage();
        UISolid target = Target(stage);
        PointerGuideLayer guide = stage.Finish(stage.Get<PointerGuider>().CreateAsync(target.Node));
        guide.KeepDimOnTap();
        stage.Step(3);

        Task hop = guide.HopToAsync(target.Node, PointerGuideFit.Own, 1, 0.1f);
        stage.Click(target);
        stage.Pass(1.5);
        Assert.Equal((true, true, false), (hop.IsCompletedSuccessfully, guide.IsClosed, guide.IsTappable));
        Assert.InRange(BoxDims.Over(), 0.5, 0.7);
    }

    [Fact]
    public void A_guide_cannot_get_stuck() =>
        FlowBreaker.Run(stage => stage.Get<PointerGuider>().TapAsync(Target(stage).Node), "PointerGuideLayer/HitArea");

    [Fact]
    public void The_voice_cannot_get_stuck() => FlowBreaker.Run(
        stage => stage.Get<DivineMessagePlayer>().PlayAsync(TextKeyShortcuts.TK(Lines.Sample.Title), ducking: true),
        "DivineMessage/Night");

    static UISolid Target(HomeStage stage) => stage.Add<UISolid>(200, 100, stage.Root.PanelRoot);
}
