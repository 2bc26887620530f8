using Lanternloft.GameRules;
using Lanternloft.Services;
using Lanternloft.State;

namespace Lanternloft.Tests.Services;

[Collection(typeof(SharedState))]
public sealed class CommonCopyTests : IDisposable
{
    const Mid Account = (Mid)41;

    readonly FixedClock _clock = new();
    readonly CommonCopy _common = new(new TransientPref().Str("common"));

    public static TheoryData<bool, string, Action<UserData>> Changes => new()
    {
        { true, "nothing", _ => { } },
        { true, "a later save", player => player.SaveTimestamp = Chrono.Now() },
        { true, "another day", player => (player.Statistics.LastPlayDate, player.Statistics.PlayDays) = (GameDate.Today(), 9) },
        { true, "pencils that grew back", player => player.PencilState.Update(Chrono.Now()) },
        { true, "a filbert that grew back", player => player.OrgelEvent.UpdateFilbert(Chrono.Now()) },
        { true, "an empty piggy bank", player => player.PiggyBank.StartOrStopSale(GameDate.Today()) },
        { true, "a launch in standard play", player => player.Ascension.Picks = player.Ascension.Picks.WithModeOn(false) },
        { true, "the first chore", player => player.ChoreSchedule.Reset(Chrono.Now()) },
        { false, "pencils from the shop", player => player.PencilState.Add(new(80)) },
        { false, "a pencil spent just now", player =>
        {
            player.PencilState.Update(Chrono.Now());
            player.PencilState.Spend(new(1), Chrono.Now());
        } },
        { false, "a full piggy bank", player => player.PiggyBank.ForceSetProgress(100, GameDate.Today()) },
        { false, "another player", player => player.PlayId++ },
    };

    public void Dispose() => _clock.Dispose();

    [Theory, MemberData(nameof(Changes))]
    public void Only_play_tells_a_player_from_the_common_copy(bool isStill, string change, Action<UserData> apply)
    {
        var player = UserData.Newb(Chrono.Now());
        player.PencilState.ClearAndReschedule(Chrono.Now());
        player.OrgelEvent.ClearFilbert(Chrono.Now());
        player.Ascension.Picks = player.Ascension.Picks.WithModeOn(true);
        _common.Remember(Account, player.Flat());
        _clock.Advance(TimeSpan.FromDays(1.1));

        apply(player);

        Assert.True(isStill == _common.IsStill(Account, player), change);
        Assert.False(_common.IsStill(Account + 1, player));
    }

    [Theory]
    [InlineData("StoryAt 6; PencilAt 0")]
    [InlineData("StoryAt 12; PiggyBankAt 100")]
    [InlineData("StoryAt 60; Cleared Normal 200 true; Cat Shark Zero")]
    public void A_home_that_stands_open_for_days_is_no_play(string steps)
    {
        UserData player = Players.At(steps), common = player.Clone();
        using var stage = HomeStage.WithTower(player);
        stage.Pass(10);
        _clock.Advance(TimeSpan.FromDays(2.2));
        stage.Pass(10);

        Assert.True(CommonCopy.AreAlike(common, stage.Player));
    }

    [Theory]
    [InlineData("")]
    [InlineData("41")]
    [InlineData("41\n!")]
    [InlineData("41\nAAAA")]
    public void A_damaged_record_remembers_nothing(string record)
    {
        using var log = new LogCapture();
        var prefs = new TransientPref();
        prefs.Set("common", record);

        Assert.False(new CommonCopy(prefs.Str("common")).IsStill(Account, UserData.Newb(Chrono.Now())));
    }
}
