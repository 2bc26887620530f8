using Lanternloft.Features;
using Lanternloft.HUD;
using Lanternloft.Services;
using Lanternloft.UI;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class TesterToolTests
{
    [Fact]
    public void The_right_taps_on_the_two_halves_open_the_settings()
    {
        using var stage = new SettingsStage();
        stage.Get<Hud>().SetHomeUp(true);
        var place = new SceneObject("Area", stage.Root.PanelRoot, rect: true, active: false);
        place.Rect!.SizeDelta = new(500, 100);
        place.Add<UIHitArea>();
        place.Add<Clickable>();
        CandyEnrollArea area = place.Add<CandyEnrollArea>(added => stage.Scopes.Home.Inject(added));
        place.SetActive(true);
        stage.Step(2);

        TapAll(offset: new(0, 120));
        Assert.Equal(0, area.Completions);
        TapAll(offset: default);
        Assert.Equal(1, area.Completions);
        stage.Walk("see SettingsPopup");

        void TapAll(Vector2 offset)
        {
            foreach (byte half in CandySequence.Pattern)
            {
                stage.Click(UIStage.CenterOf(area) + offset + new Vector2(half == CandySequence.Left ? -60 : 60, 0));
                stage.Pass(seconds: 0.1);
            }
        }
    }

    [Fact]
    public void A_tester_is_reminded_of_a_shifted_clock_for_as_long_as_the_home_stands()
    {
        using var stage = new SettingsStage();
        var home = new SceneObject("Home");
        stage.Finish(CandyStatusIndicator.SetUpAsync(stage.Scopes.Home, home.Node));
        Assert.Null(Scenes.Find<CandyStatusIndicator>());

        CandyCheck.SetCachedState(CandyCheck.State.State4);
        Task bar = CandyStatusIndicator.SetUpAsync(stage.Scopes.Home, home.Node);
        stage.Walk("+1 gone CandyStatusIndicator");
        Chrono.SetOverride(TimeSpan.FromDays(1));
        stage.Walk("expect CandyStatusIndicator +1d");
        Chrono.SetOverride(TimeSpan.Zero);
        stage.Walk("gone CandyStatusIndicator");

        home.Destroy();
        stage.Step(3);
        Assert.True(bar.IsCanceled);
        Assert.Null(Scenes.Find<CandyStatusIndicator>());
    }
}
