using Lanternloft.State;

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
}
