using Lanternloft.HUD;
using Lanternloft.UI;
using Lanternloft.World;
using static Lanternloft.HUD.MoneyReadouts;
using CurrencyType = Lanternloft.GameRules.CurrencyType;

namespace Lanternloft.Tests.HUD;

[Collection(typeof(SharedState))]
public sealed class HudTests : IDisposable
{
    static readonly HudShown _home = new(HomeGroups.All, Gold | Pencil, default, default);

    readonly MoneyStage _stage = new();
    readonly Hud _hud;

    public HudTests()
    {
        _hud = _stage.Hud;
        _hud.SetHomeUp(true);
    }

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void The_topmost_panel_that_does_not_pass_through_decides_and_flows_add_to_it()
    {
        Assert.Equal(_home, _hud.Shown);
        SceneObject shop = _stage.OpenPanel(new PanelHud(Readouts: Gem));
        _stage.OpenPanel(new PanelHud(PassesThrough: true));
        Assert.Equal(new(HomeGroups.None, Gem, default, default), _hud.Shown);

        IDisposable first = _hud.Declare(DefaultPencil), second = _hud.Declare(DefaultPencil);
        first.Dispose();
        first.Dispose();
        Assert.Equal(Gem | Pencil, _hud.Shown.Readouts);

        second.Dispose();
        shop.ExitNearest();
        Assert.Equal((_home, true), (_hud.Shown, _hud.OverPanel));
    }

    [Fact]
    public void In_one_panel_the_first_layout_and_any_brief_view_win()
    {
        _stage.OpenPanel(
            new(Readouts: Gold), new(Layout: MoneyBarLayout.TopLeft, PencilView: PencilWidgetViewMode.Brief),
            new(Readouts: Gem, Layout: MoneyBarLayout.Corners));

        Assert.Equal(new(HomeGroups.None, Gold | Gem, MoneyBarLayout.TopLeft, PencilWidgetViewMode.Brief), _hud.Shown);
    }

    [Fact]
    public void A_declaration_counts_before_its_panel_wakes_so_that_no_counter_blinks()
    {
        List<MoneyReadouts> told = [];
        _hud.Changed += shown => told.Add(shown.Readouts);

        SceneObject shop = _stage.Finish(_stage.Get<PopupStack>().OpenAsync(AddressUtils.Of("SampleShop")));
        Assert.All(told, readouts => Assert.True(readouts.Has(Pencil)));

        using (shop.Get<HudDeclaration>()!.Withhold()) Assert.Equal(Gold | Gem, _hud.Shown.Readouts);
        Assert.Equal(Gold | Gem | Pencil, _hud.Shown.Readouts);
    }

    [Fact]
    public void A_declaration_in_a_branch_that_is_off_does_not_count()
    {
        var panel = new SceneObject("Panel", rect: true, active: false);
        SceneObject shop = Obj.InstantiateDeactivated(B.TemplateSync(AddressUtils.Of("SampleShop"))!, panel.Node);
        _stage.Get<PopupStack>().AttachInstance(panel);
        Assert.Equal(None, _hud.Shown.Readouts);

        panel.SetActive(true);
        shop.SetActive(true);
        Assert.True(_hud.Shown.Readouts.Has(Pencil));
    }

    [Fact]
    public void A_reader_that_changes_the_hud_hears_of_it_after_it_has_returned()
    {
        List<string> heard = [];
        _hud.Changed += shown =>
        {
            if (heard is []) _hud.HideHome(HudPace.FadeOver(3));
            heard.Add($"{shown.Readouts} in {_hud.Pace.FadeSec}");
        };

        _hud.Declare(Gem);

        Assert.Equal(["Gold, Gem, Pencil in 0", "Gem in 3"], heard);
        Assert.Equal(HudPace.Normal, _hud.Pace);
    }

    [Fact]
    public void A_panel_that_is_destroyed_without_its_exit_is_dropped_and_reported()
    {
        using var log = new LogCapture();

        _stage.OpenPanel(new PanelHud(Readouts: Gem)).DestroyNow();

        Assert.Equal(_home, _hud.Shown);
        Assert.Contains(log.Messages, message => message.EndsWith("without its exit - panel=Panel, declared=Gem"));
    }

    [Fact]
    public void What_was_handed_out_is_harmless_once_the_home_has_closed()
    {
        using var log = new LogCapture();
        MoneyBar bar = _stage.Bar;
        IDisposable[] held =
            [_hud.Declare(Gem), _hud.HideHome(), bar.ReadoutOf(CurrencyType.Gold).StandIn(), _stage.Get<LongtakeFlag>().Lock()];
        _stage.OpenPanel(new PanelHud(Readouts: Gold));

        _stage.Scopes.CloseHome();
        _stage.Step();
        foreach (IDisposable each in held) each.Dispose();
        _hud.CatchUp(_ => Assert.Fail("A closed HUD tells nobody."));

        Assert.Empty(log.Messages);
        Assert.Empty(TakenHolds.All);
        Assert.Throws<OperationCanceledException>(() => bar.BarRoot);
    }

    [Fact]
    public void A_long_take_stills_the_home_from_its_first_hold_to_its_last()
    {
        var flag = _stage.Get<LongtakeFlag>();
        int changes = 0;
        flag.Changed += () => changes++;

        using (flag.Lock())
        {
            flag.Lock().Dispose();
            Assert.Equal([true, true, true, true, true], Effects());
        }

        Assert.Equal([false, false, false, false, false], Effects());
        Assert.Equal(2, changes);

        bool[] Effects() =>
        [
            !_hud.ShowsTheHome, _stage.Get<InterruptionBarrier>(), _stage.Get<QuitPopupLock>(),
            _stage.Get<CameraScrollLock>().IsLocked, !_stage.Get<WorldTapMask>().Contains(Layers.CatActor),
        ];
    }

    [Fact]
    public void A_veil_hides_the_home_and_stills_the_camera_until_it_lifts()
    {
        var transition = _stage.Get<ScreenTransition>();
        var camera = _stage.Get<CameraUpdateLock>();

        _stage.Finish(transition.EnterAsync());
        Assert.Equal((default, true), (_hud.Shown, camera.IsLocked));

        transition.Exit();
        Assert.Equal((_home, false), (_hud.Shown, camera.IsLocked));
    }

    [Fact]
    public void A_dialog_leaves_the_counters_alone_only_for_the_question_that_says_so()
    {
        var modals = _stage.Get<ModalOpener>();
        var form = ModalForm.Notice(TK(Lines.Common.Ask_Quit));
        int changes = 0;
        _hud.Changed += _ => changes++;

        _stage.Finish(modals.OpenAsync(form.NotHudOwner())).SceneObject.ExitNearest();
        _stage.Pass(1);
        Assert.Equal(0, changes);

        _stage.Finish(modals.OpenAsync(form));
        Assert.Equal(default, _hud.Shown);
    }
}
