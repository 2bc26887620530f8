using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class OrgelRuleTests
{
    static readonly OrgelKey _box = new(Month.May, OrgelOrd._1);

    [Theory]
    [InlineData(OrgelPhase.Locked, 0, 5, 0)]
    [InlineData(OrgelPhase.Reward0, 0, 5, 5)]
    [InlineData(OrgelPhase.Reward0, 0b100001, 5, 1)]
    [InlineData(OrgelPhase.Reward0, 0b1, null, 1)]
    [InlineData(OrgelPhase.Completed, 0x3fff, null, null)]
    public void The_screen_selects_the_newest_picture_and_else_the_first_open_one(
        OrgelPhase phase, uint solved, int? now, int? selected) =>
        Assert.Equal(
            (OrgelLevel?)selected, OrgelServant.BestInitialLevel(new(_box, new BitField32(solved), phase), (OrgelLevel?)now));

    // The week begins on the 14th.
    [Theory]
    [InlineData("05-14 06:59", 0b0, 1, true, false)]
    [InlineData("05-14 07:00", 0b0, 1, true, true)]
    [InlineData("05-14 07:00", 0b0, 0, false, true)]
    [InlineData("05-14 16:59", 0b1, 1, false, true)]
    [InlineData("05-14 17:00", 0b1, 1, true, true)]
    [InlineData("05-15 06:59", 0b11, 1, false, true)]
    [InlineData("05-21 06:59", 0b0, 1, true, true)]
    [InlineData("05-21 07:00", 0b0, 1, true, false)]
    public void The_key_at_home_tells_of_an_open_picture_and_of_the_weeks_end(
        string now, uint solved, int filberts, bool hasBadge, bool hasTime)
    {
        using var clock = new FixedClock($"2025-{now}");
        OrgelEventModel ev = OrgelEventModel.Newb();
        if (now != "05-14 06:59") ev.Unlock(_box, Day(14), replaceCurrent: true).Progress = new(solved);
        ev.SetFilbert(new(filberts), Chrono.Now());

        OrgelHomeElements shown = OrgelHomeWidget.ShouldShowElements(ev, Chrono.LocalNow());

        Assert.Equal((hasBadge, hasTime), (shown.Badge, shown.End is not null));
    }

    [Theory]
    [InlineData("05-16 23:00", false)]
    [InlineData("05-17 06:59", false)]
    [InlineData("05-17 07:00", true)]
    public void A_finished_box_keeps_the_key_quiet_until_the_next_morning(string now, bool hasBadge)
    {
        using var clock = new FixedClock($"2025-{now}");
        OrgelEventModel ev = OrgelEventModel.Newb();
        ev.Unlock(_box, Day(14), replaceCurrent: true).ForceComplete();
        ev.RecordFinish(new(_box, Day(16)));

        Assert.Equal(new OrgelHomeElements(hasBadge), OrgelHomeWidget.ShouldShowElements(ev, Chrono.LocalNow()));
    }

    [Theory]
    [InlineData("05-14 07:00", "05-14 17:00", 10 * 3600)]
    [InlineData("05-14 20:00", "05-15 07:00", 11 * 3600)]
    [InlineData("05-14 10:00", "05-15 17:00", 86400)]
    [InlineData("05-14 10:00", "05-17 17:00", 3 * 86400)]
    [InlineData("05-14 18:00", "05-16 07:00", 2 * 86400)]
    [InlineData("05-14 06:59", "05-15 17:00", 2 * 86400)]
    public void Beyond_a_day_the_wait_is_told_in_the_calendars_days(string now, string opens, int seconds)
    {
        using var clock = new FixedClock($"2025-{now}");

        Assert.Equal(new Second(seconds), OrgelPreaccessPopup.AdjustRemaining(At(opens), Chrono.Now()));
    }

    [Theory]
    [InlineData(OrgelPhase.Reward0, 3, 3)]
    [InlineData(OrgelPhase.Reward1, 8, 4)]
    [InlineData(OrgelPhase.Reward2, 9, 1)]
    public void A_stage_is_a_picture_solved_since_the_last_reward(OrgelPhase phase, int solved, int stage) =>
        Assert.Equal(stage, OrgelProgressView.CalcStage(phase.StageCount(), solved, phase));

    static StandardTime At(string time) => StandardTime.FromLocal(FixedClock.Local($"2025-{time}"));

    static OrgelDate Day(int day) => OrgelDate.FromLocal(new(2025, 5, day, 12, 0, 0));
}
