using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.Trials;
using Lanternloft.UI;

namespace Lanternloft.Tests.HUD;

[Collection(typeof(SharedState))]
public sealed class MoneyBarTests : IDisposable
{
    const MoneyReadouts Three = MoneyReadouts.Pencil | MoneyReadouts.Gem | MoneyReadouts.Gold;

    readonly MoneyStage _stage = new();

    int Order => _stage.Bar.BarRoot.Get<Canvas>()!.SortingOrder;

    public void Dispose() => _stage.Dispose();

    [Theory]
    [InlineData(MoneyBarLayout.Centre, 540, -260, 0, 260)]
    [InlineData(MoneyBarLayout.Corners, 540, -376, 116, 376)]
    [InlineData(MoneyBarLayout.Corners, 720, -556, 296, 556)]
    [InlineData(MoneyBarLayout.TopLeft, 720, -556, -296, -36)]
    public void Counters_are_packed_by_the_layout_and_follow_the_window(
        MoneyBarLayout layout, int width, float pencil, float gem, float gold)
    {
        _stage.OpenPanel(new PanelHud(Readouts: Three, Layout: layout));
        _stage.Pass(0.5);
        _stage.Resize(width, 960);
        _stage.Pass(1);

        Assert.Equal([pencil, gem, gold], [X(CurrencyType.Pencil), X(CurrencyType.Gem), X(CurrencyType.Gold)]);
        Assert.False(_stage.Bar.BarRoot.Get<MoneyWidgetRow>()!.Enabled);
    }

    [Fact]
    public void A_counter_slides_aside_for_another_but_fades_to_its_place_in_another_layout()
    {
        _stage.Hud.Declare(MoneyReadouts.Gold);
        _stage.Pass(0.5);

        _stage.Hud.Declare(MoneyReadouts.Gem);
        Assert.InRange(PlacesOfGold().Count, 10, 60);

        _stage.OpenPanel(new PanelHud(Layout: MoneyBarLayout.Corners));
        Assert.Equal([130, 376], PlacesOfGold());
    }

    [Fact]
    public void However_panels_come_and_go_the_bar_ends_showing_just_what_the_hud_says()
    {
        var random = new Rng(3);
        Stack<SceneObject> panels = [];
        for (int turn = 1; turn <= 150; turn++)
        {
            var declared = new PanelHud(default, (MoneyReadouts)random.Int(0, 64), (MoneyBarLayout)random.Int(0, 3));
            if (panels.Count > random.Int(0, 3)) panels.Pop().ExitNearest();
            else panels.Push(_stage.OpenPanel(declared));
            _stage.Step(random.Int(0, 12));
            if (turn % 5 != 0) continue;

            _stage.Pass(1);
            CurrencyType[] up = [.. Enum.GetValues<CurrencyType>().Where(IsUp)];
            Assert.Equal(_stage.Hud.Shown.Readouts, up.Aggregate(MoneyReadouts.None, (all, each) => all | each.Readout()));
            Assert.All(
                up.Select(_stage.Widget), each => Assert.Equal(1, each.Get<CanvasGroup>()!.Alpha * each.Node.LocalScale.X));
        }
    }

    [Fact]
    public void A_borrowed_counter_stays_until_a_moment_after_its_last_borrowing()
    {
        MoneyBarReadout gems = _stage.Bar.ReadoutOf(CurrencyType.Gem);
        IDisposable first = gems.StandIn(), second = gems.StandIn();

        first.Dispose();
        first.Dispose();
        _stage.Pass(0.2);
        second.Dispose();
        _stage.Pass(0.25);
        Assert.True(gems.StandsIn && IsUp(CurrencyType.Gem));

        _stage.Pass(0.3);
        Assert.False(gems.StandsIn || IsUp(CurrencyType.Gem));
    }

    [Fact]
    public void Once_the_bar_has_risen_over_a_panel_it_stays_there_until_the_last_has_gone()
    {
        SceneObject panel = _stage.OpenPanel();
        int panelOrder = PanelFrame.Of(panel.Node)!.SortingOrder;
        Assert.True(Order < panelOrder);

        _stage.Bar.ReadoutOf(CurrencyType.Gold).StandIn().Dispose();
        _stage.Pass(1);
        Assert.True(Order > panelOrder);

        panel.ExitNearest();
        Assert.Equal(1, Order);
    }

    [Fact]
    public void A_bar_at_rest_allocates_nothing()
    {
        _stage.Hud.Declare(Three);
        _stage.Pass(2.5);

        Assert.Equal(0, Allocations.Of(() => _stage.Pass(2)));
    }

    bool IsUp(CurrencyType currency) => _stage.Widget(currency).ActiveSelf;

    float X(CurrencyType currency) => MathF.Round(_stage.Widget(currency).Node.Parent!.LocalPosition.X);

    List<float> PlacesOfGold() => [.. Enumerable.Range(0, 60).Select(_ =>
    {
        _stage.Step();
        return X(CurrencyType.Gold);
    }).Distinct()];
}
