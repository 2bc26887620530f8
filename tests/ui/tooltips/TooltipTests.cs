using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

[Collection(typeof(SharedState))]
public sealed class TooltipTests : IDisposable
{
    readonly UIStage _stage = new();
    readonly RectNode _layer, _anchor;

    public TooltipTests()
    {
        _layer = new SceneObject("Layer", _stage.Root.PanelRoot, rect: true).Rect!;
        _anchor = _stage.Add<UISolid>(100, 100, _layer).Rect!;
    }

    Tooltip? Shown => _layer.SceneObject.GetDown<Tooltip>(Search.Active);

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void It_goes_by_itself_and_is_used_again()
    {
        Tooltip first = Pop();
        _stage.Pass(1.5);
        Assert.NotNull(Shown);
        _stage.Pass(2);
        Assert.Null(Shown);

        Assert.Same(first, Pop());
    }

    [Fact]
    public void It_stays_as_long_as_it_takes_to_read()
    {
        Tooltipper.Instance.Pop(
            TextForm.Literal("Whoever reads all of this, and reads it calmly, needs a while."), TooltipSkin.Default, _layer, _anchor);
        _stage.Pass(4);
        Assert.NotNull(Shown);
        _stage.Pass(2);
        Assert.Null(Shown);
    }

    [Fact]
    public void A_second_one_replaces_the_first_at_once()
    {
        Tooltip first = Pop();
        Assert.NotSame(first, Pop(TooltipSkin.Ivory));
        Assert.False(first.IsActive);
    }

    [Theory]
    [InlineData(true, 0.2, false)]
    [InlineData(false, 1.5, true)]
    public void A_tap_closes_it_or_lets_it_stay_longer(bool closeOnClick, double seconds, bool stays)
    {
        Tooltip tooltip = Pop();
        tooltip.CloseOnClick = closeOnClick;
        _stage.Pass(1.2);

        _stage.Click(tooltip.SceneObject.GetDown<UISpeechBubble>()!);
        _stage.Pass(seconds);

        Assert.Equal(stays, Shown is not null);
    }

    [Theory]
    [InlineData(2, true)]
    [InlineData(4, false)]
    public void It_follows_a_slow_anchor_and_closes_on_a_fast_one(float unitsPerFrame, bool stays)
    {
        Tooltip tooltip = Pop();
        for (int frame = 1; frame <= 20; frame++)
        {
            _anchor.SetAnchoredPosY(frame * unitsPerFrame);
            _stage.Step();
        }

        Assert.Equal(stays, Shown is not null);
        if (stays) Assert.Equal(40 + 50 + 8, tooltip.Node.LocalPosition.Y, 0.1f);
    }

    [Fact]
    public void It_goes_with_its_anchor_and_with_its_panel_and_the_next_comes_all_the_same()
    {
        Pop();
        _anchor.SetGOActive(false);
        _stage.Step();
        Assert.Null(Shown);

        _anchor.SetGOActive(true);
        Tooltip lost = Pop();
        _layer.SetGOActive(false);
        _layer.SetGOActive(true);
        Tooltip next = Pop();
        _stage.Pass(0.5);

        Assert.True(lost.IsDestroyed);
        Assert.Same(next, Shown);
    }

    [Theory]
    [InlineData(440, 540)]
    [InlineData(-440, 540)]
    [InlineData(510, 540)]
    [InlineData(-300, 400)]
    public void Its_bubble_keeps_clear_of_the_edge_of_the_screen_and_of_a_clipped_list(float x, float edge)
    {
        if (edge < 540)
        {
            _layer.SizeDelta = new(2 * edge, 800);
            _layer.SceneObject.Add<Clipper>();
        }
        _anchor.SetAnchoredPosX(x);
        Tooltip tooltip = Pop(TooltipSkin.Small);
        _stage.Pass(0.5);

        RectNode body = tooltip.SceneObject.GetDown<UISpeechBubble>()!.Rect!;
        float outerEdge = _layer.ToLocal(body.ToWorld(new(MathF.CopySign(body.LocalRect.Width / 2, x), 0, 0))).X;
        Assert.Equal(edge - Tooltip.ScreenMargin, MathF.Abs(outerEdge), 0.5f);
    }

    [Fact]
    public void It_leaves_the_screen_with_its_anchor()
    {
        _anchor.SetAnchoredPosX(540);
        Tooltip tooltip = Pop();
        _stage.Pass(0.5);
        float atEdge = tooltip.Node.LocalPosition.X;

        _anchor.SetAnchoredPosX(700);
        _stage.Step();

        Assert.Equal(atEdge + 160, tooltip.Node.LocalPosition.X, 0.5f);
    }

    [Fact]
    public void A_list_says_why_it_refuses_an_item_until_another_is_chosen()
    {
        _stage.Show<ListViewSelectionTooltip>("KitSheetListLayouts", _layer);
        _stage.Pass(0.5);

        _stage.Click(_layer.FindDeep("Item7")!);
        _stage.Step();
        Assert.Equal("Opens at tower level 7.", Shown!.SceneObject.GetDown<LText>()!.ShownText);

        _stage.Click(_layer.FindDeep("Item12")!);
        Assert.Null(Shown);
    }

    Tooltip Pop(TooltipSkin? skin = null)
    {
        Tooltipper.Instance.Pop(
            TK(Lines.Common.Tooltip_NotEnoughGold), skin ?? TooltipSkin.Default, _layer, _anchor,
            Tooltipper.OverTopEdge(_anchor, 8), closeOnPositionChange: Axis.Y);
        return Shown!;
    }
}
