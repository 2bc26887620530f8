using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.World;

namespace Lanternloft.Tests.App;

[Collection(typeof(SharedState))]
public sealed class HomeServicesTests
{
    [Fact]
    public void The_home_notes_an_absence_and_books_the_new_day_after_the_clock_was_set_until_it_closes()
    {
        using var stage = HomeStage.WithTower(Players.At("TutorialDone true"));
        GamePref prefs = stage.Get<GamePref>();
        stage.Pass(1.1);

        stage.Session.SetFocus(false);
        Assert.NotNull(prefs.AwaySince);
        stage.Session.SetFocus(true);
        Assert.Null(prefs.AwaySince);

        using (new Undo(() => Chrono.SetOverride(TimeSpan.Zero)))
        {
            Chrono.SetOverride(TimeSpan.FromDays(2));
            Chrono.NotifyAdjusted();
            stage.Step(3);
            Assert.Equal(GameDate.Today(), stage.Player.Statistics.LastPlayDate);
        }

        stage.Scopes.CloseHome();
        stage.Session.SetFocus(false);
        Assert.Null(prefs.AwaySince);
    }

    [Theory]
    [InlineData("StoryAt 12", false, "2025-06-30", "2025-07-01")]
    [InlineData("StoryAt 12", false, "2025-06-30", "2025-07-01", "hover NonogramPlay/PlayButton")]
    [InlineData("StoryAt 12", true, "2025-06-21", "2025-06-22")]
    [InlineData("StoryAt 12; PiggyBankAt 100", false, "2025-06-21", "2025-06-22")]
    public void A_home_that_is_left_open_is_built_anew_once_its_guest_or_piggy_bank_has_to_go(
        string steps, bool gathers, string lastDay, string next, string mouse = "move 2% 50%")
    {
        using var clock = new FixedClock("2025-06-14 10:00");
        UserData player = Players.At(steps);
        if (gathers) player.PremiumCatGathering.Start(CatType.Vampire, GameDate.Today());
        clock.Set($"{lastDay} 23:59");
        using var stage = HomeStage.WithTower(player);
        var reloader = stage.Get<HomeReloader>();
        stage.Walk("wait NonogramPlay/PlayButton", mouse);
        stage.Pass(11);
        Assert.False(reloader.WillReload);

        clock.Set($"{next} 00:00");
        stage.Step(2);
        Assert.True(reloader.WillReload);
        stage.Pass(3);
        Assert.True(stage.Get<PremiumCatEventProvider>().ResolveOnSaleCat(out CatType guest));
        Assert.Equal((CatType.Shark, false), (guest, stage.Get<PiggyBankModel>().IsFull()));
    }

    [Fact]
    public void Countdowns_begin_anew_when_a_clock_that_ran_ahead_is_set_right()
    {
        using var clock = new FixedClock("2035-06-30 10:00");
        using var stage = HomeStage.WithTower(Players.At("TutorialDone true"));
        var reloader = stage.Get<HomeReloader>();
        stage.Player.PencilState.ClearAndReschedule(Chrono.Now());
        stage.Step(2);

        clock.Set("2025-06-30 10:00");
        stage.Step(2);
        Assert.Equal(Chrono.Now() + GameConfig.Pencil_RefillTime, stage.Player.PencilState.NextFillTime);
        Assert.True(reloader.WillReload);
    }
}
