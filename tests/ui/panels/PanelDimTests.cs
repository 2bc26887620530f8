using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

public sealed class PanelDimTests : PanelFixture
{
    const float Full = 0.62f;

    [Theory]
    [InlineData(true, true)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(false, false)]
    public void The_dim_passes_from_one_popup_to_the_next_without_a_flicker(bool opensFirst, bool exitTakesTime)
    {
        SceneObject first = exitTakesTime ? Open() : Attach();
        Stage.Pass(0.5);

        if (opensFirst) Attach();
        first.ExitNearest();
        if (!opensFirst) Attach();

        Assert.All(DimOver(frames: 30), dim => Assert.Equal(Full, dim, 0.01f));
        Assert.Single(Popups.Frames);
    }

    [Fact]
    public void A_pile_of_popups_is_no_darker_than_one()
    {
        Open();
        Stage.Pass(0.5);

        SceneObject second = Open(), third = Open();
        Assert.All(DimOver(frames: 30), dim => Assert.Equal(Full, dim, 0.01f));

        third.ExitNearest();
        second.ExitNearest();
        Assert.All(DimOver(frames: 30), dim => Assert.Equal(Full, dim, 0.01f));
    }

    [Fact]
    public void A_dim_that_is_half_gone_rises_again_from_there()
    {
        Open().ExitNearest();
        Stage.Step(7);
        float lowest = BoxDims.Over();
        Assert.InRange(lowest, 0.1f, 0.5f);

        Attach();
        float[] dims = [lowest, .. DimOver(frames: 30)];

        Assert.Equal(dims.Order(), dims);
        Assert.Equal(Full, dims[^1], 0.01f);
    }

    [Fact]
    public void An_heir_that_leaves_before_its_turn_leaves_no_dim()
    {
        Open().ExitNearest();
        Attach().ExitNearest();
        Stage.Pass(0.5);

        Assert.Equal(0, BoxDims.Over());
        Assert.Empty(Popups.Frames);
    }

    [Fact]
    public void A_popup_is_hidden_only_while_another_lies_over_it()
    {
        CanvasGroup lower = Open().Get<CanvasGroup>()!;
        Assert.Equal(1, lower.Alpha);

        SceneObject upper = Open();
        Assert.Equal((0, 1), (lower.Alpha, upper.Get<CanvasGroup>()!.Alpha));

        upper.ExitNearest();
        Stage.Pass(0.5);
        Assert.Equal(1, lower.Alpha);
    }

    [Fact]
    public void A_part_of_a_panel_dims_a_blocking_backdrop_while_it_is_enabled()
    {
        PanelFrame frame = Activities.RentDeactivatedFrame();
        var dimmer = new SceneObject("Panel", frame.Node).Add<PanelDimBhv>();
        frame.SceneObject.SetActive(true);
        frame.ShowBackdrop(PanelBackdropMode.Block, tapAsBackKey: false);
        Assert.Equal(Full, DimOver(frames: 12)[^1], 0.01f);

        dimmer.Enabled = false;
        Assert.Equal(0, DimOver(frames: 12)[^1]);
    }

    [Fact]
    public void A_graphic_that_dims_fades_with_its_group()
    {
        var shade = new SceneObject("Shade", rect: true);
        shade.Add<CanvasGroup>().Alpha = 0.5f;
        BoxDimSolid.Mark(shade.Add<UISolid>(solid => solid.color = new(0, 0, 0, 0.5f)));

        Assert.Equal(0.25f, BoxDims.Over());
    }

    [Fact]
    public void A_panel_that_outstays_its_dim_is_reported_once()
    {
        SceneObject panel = Attach(panel => panel.Add<ExitHandler_DoNothing>());
        Stage.Pass(0.5);
        panel.ExitNearest();
        Stage.Pass(1);

        AssertLogged("Bare still stands with its dim gone");
    }

    [Fact]
    public void A_panel_that_leaves_in_a_very_long_frame_does_not_outstay_its_dim()
    {
        SceneObject panel = Attach(panel => panel.Add<SlowExit>());
        Stage.Pass(0.5);
        FrameLoop.NextFrame(() => panel.ExitNearest());
        Stage.Step(seconds: 1);
        Stage.Pass(1);

        Assert.Empty(Popups.Frames);
    }

    float[] DimOver(int frames) => [.. Enumerable.Range(0, frames).Select(_ =>
    {
        Stage.Step();
        return BoxDims.Over();
    })];

    sealed class SlowExit : Component, IExitHandler_Async
    {
        public float ExitSec => 0.3f;

        public async Task DoExitAsync(SceneObject target)
        {
            await Wait.Seconds(ExitSec, Lifetime);
            target.Destroy();
        }
    }
}
