using System.Globalization;
using Lanternloft.GameRules;

namespace Lanternloft.Tests.GameRules;

[Collection(typeof(SharedState))]
public class OrgelCalendarTests
{
    [Theory]
    [InlineData("2024-03-01 06:59", "2024-02-29", "2024-03-01 07:00")]
    [InlineData("2024-03-01 07:00", "2024-03-01", "2024-03-01 17:00")]
    [InlineData("2024-03-01 16:59", "2024-03-01", "2024-03-01 17:00")]
    [InlineData("2024-03-01 17:00", "2024-03-01", "2024-03-02 07:00")]
    [InlineData("2024-12-31 23:30", "2024-12-31", "2025-01-01 07:00")]
    public void Days_begin_at_seven_and_evenings_at_five(string now, string day, string nextFill)
    {
        using var clock = new FixedClock(now, zoneHours: 9);

        Assert.Equal(day, OrgelDate.FromTime(Chrono.Now()).ToString());
        Assert.Equal(DateTime.Parse(nextFill, CultureInfo.InvariantCulture), OrgelUtils.CalcNextFillTime(Chrono.Now()).ToLocal());
    }

    [Fact]
    public void The_small_hours_of_the_calendars_first_day_are_before_it()
    {
        using var log = new LogCapture();

        Assert.Equal(0, OrgelDate.FromLocal(new(2020, 1, 1, 6, 0, 0, DateTimeKind.Local)).Val);
        log.AssertOnly("days < Origin.");
    }

    [Fact]
    public void Every_box_follows_the_last_and_finds_its_puzzles_again()
    {
        var previous = new OrgelKey(12, 4);
        foreach (OrgelKey key in OrgelUtils.TraverseOrgelKeys())
        {
            Assert.Equal((key, key), (previous.NextInCurrentOrNextMonth(), OrgelKey.Unflat(key.Flat())));
            Assert.Equal(
                (OrgelLevel.Last, key), (OrgelUtils.FromLevelIndex(key.CalcLevelIndex(OrgelLevel.Last), out var found), found));
            previous = key;
        }
        Assert.Equal(196, previous.Flat());
        Assert.Equal(251, new OrgelKey(3, 2).CalcLevelIndex((OrgelWeekDay)6, OrgelPeriod.Moon).Val());
    }

    [Theory]
    [InlineData("Orgel_1204", true, "1204")]
    [InlineData("Orgel_1205", false, "1205")]
    [InlineData("1301", false, "1301")]
    [InlineData("101", false, "0000")]
    [InlineData("Orgel", false, "0000")]
    public void A_key_is_read_from_the_end_of_a_name(string name, bool isReal, string key) =>
        Assert.Equal((isReal, key), (OrgelKey.FromLastD4(name, out OrgelKey read), read.D4));

    [Theory]
    [InlineData(1, 12, true)]
    [InlineData(12, 1, false)]
    [InlineData(3, 2, false)]
    [InlineData(5, 3, true)]
    public void Winter_runs_over_the_years_end(byte now, byte other, bool isPastInSeason) =>
        Assert.Equal(isPastInSeason, OrgelUtils.SameSeasonButYouArePast((Month)now, (Month)other));

    [Theory]
    [InlineData(OrgelPhase.Reward0, true, 4, 10, null)]
    [InlineData(OrgelPhase.Reward1, true, 4, 15, null)]
    [InlineData(OrgelPhase.Reward2, true, 6, 15, 1)]
    [InlineData(OrgelPhase.Reward2, false, 6, 20, null)]
    public void Each_phase_takes_some_puzzles_and_pays(OrgelPhase phase, bool hasGems, int puzzles, int gold, int? gems)
    {
        phase.GetPhaseReward(hasGems, out Gold paid, out Gem? gem);

        Assert.Equal((puzzles, gold, gems), (phase.StageCount(), paid.Val, gem?.Val));
    }
}
