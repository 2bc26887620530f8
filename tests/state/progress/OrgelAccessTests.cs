using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Tests.State;

[Collection(typeof(SharedState))]
public sealed class OrgelAccessTests : IDisposable
{
    static readonly OrgelKey _april1 = new(4, 1), _april2 = new(4, 2), _april4 = new(4, 4), _may1 = new(5, 1);

    readonly FixedClock _clock = new("2024-04-10 12:00", zoneHours: 9);
    readonly OrgelEventModel _event = OrgelEventModel.Newb();

    static OrgelDate Today => OrgelDate.FromTime(Chrono.Now());

    public void Dispose() => _clock.Dispose();

    [Fact]
    public void The_event_is_introduced_once_after_its_mission_and_then_has_a_widget()
    {
        UserData user = UserData.Newb(Today.CalendarDay);
        Assert.Equal((false, false), DueAndShown(new()));

        user.MissionResult.SetMissionCompleted(GameConfig.Orgel_Hurdle_Mission);
        Assert.Equal((true, false), DueAndShown(new()));
        Assert.Equal((true, true), DueAndShown(new() { OrgelIntroSeen = IntroPart.Intro01 }));

        user.OrgelEvent.Unlock(_april1, Today, replaceCurrent: true);
        Assert.Equal((false, true), DueAndShown(new()));

        (bool, bool) DueAndShown(HomeStore home) => (OrgelAccess.TestUnlockHurdle(user), OrgelAccess.ShowHomeWidget(user, home));
    }

    [Fact]
    public void Open_months_are_the_season_so_far_the_next_and_those_begun()
    {
        _event.UnlockKeepCurrent(new(11, 1));

        Assert.Equal([3, 4, 5, 11], Enumerable.Range(1, 12).Where(month => !OrgelAccess.IsMonthLocked((Month)month, _event)));
    }

    [Fact]
    public void A_box_waits_for_the_one_before_it()
    {
        Assert.Equal("0301 0401", Reachable());

        OrgelState last = _event.UnlockKeepCurrent(_april4);
        Assert.Equal("0301 0401 0402 0403 0404", Reachable());

        last.ForceComplete();
        Assert.EndsWith("0404 0501", Reachable());

        string Reachable() =>
            string.Join(' ', OrgelUtils.TraverseOrgelKeys().Where(key => !OrgelAccess.IsHardLocked(_event, key)));
    }

    [Fact]
    public void Each_level_is_the_newest_from_its_own_hour_on()
    {
        for (OrgelLevel level = OrgelLevel.First; level <= OrgelLevel.Last; level++)
        {
            DateTime opens = OrgelAccess.CalcUnlockTime(level, Today.CalendarDay, forLocalNoti: false).ToLocal();

            Assert.Equal(level, OrgelAccess.CalcLevelNow(opens, Today));
            Assert.Equal(level == OrgelLevel.First ? null : level - 1, OrgelAccess.CalcLevelNow(opens.AddSeconds(-1), Today));
        }
        Assert.Null(OrgelAccess.CalcLevelNow(Chrono.LocalNow().AddDays(7), Today));
        Assert.Equal(OrgelLevel.First, OrgelAccess.GetLevelNow(Today, startDate: Today.AddDays(1), OrgelPeriod.Moon));
        Assert.Equal(
            new DateTime(2024, 4, 11, 18, 0, 0), OrgelAccess.CalcUnlockTime((OrgelLevel)3, Today.CalendarDay, true).ToLocal());
    }

    [Theory]
    [InlineData(OrgelPhase.Reward1, 5, "CCCCUULLLLLLLL")]
    [InlineData(OrgelPhase.Reward1, null, "CCCCUUUUUUUUUU")]
    [InlineData(OrgelPhase.Locked, null, "LLLLLLLLLLLLLL")]
    [InlineData(OrgelPhase.Completed, 5, "CCCCCCCCCCCCCC")]
    public void Levels_are_open_up_to_the_newest(OrgelPhase phase, int? now, string initials) => Assert.Equal(
        initials,
        string.Concat(OrgelAccess.BuildLevelStates(new(_april1, BitField32.Ones(4), phase), (OrgelLevel?)now)
            .Select(level => level.Accessibility.ToString()[0])));

    [Fact]
    public void The_tutorials_level_pays_no_pencil()
    {
        var home = new HomeStore();
        OrgelState box = _event.Unlock(_april1, Today, replaceCurrent: true);
        Assert.False(OrgelAccess.PaysOrnamentPencil(home, _event, box, OrgelLevel.First));

        box.SetCompleted(OrgelLevel.First);
        Assert.False(OrgelAccess.PaysOrnamentPencil(home, _event, box, OrgelLevel.First));
        Assert.True(OrgelAccess.PaysOrnamentPencil(home, _event, box, OrgelLevel.First.Next()));

        home.OrgelIntroSeen = IntroPart.Intro03;
        Assert.True(OrgelAccess.PaysOrnamentPencil(home, _event, box, OrgelLevel.First));
    }

    [Fact]
    public void The_first_level_of_a_second_box_is_no_tutorial()
    {
        _event.UnlockKeepCurrent(new(3, 1));
        OrgelState box = _event.Unlock(_april1, Today, replaceCurrent: true);

        Assert.False(OrgelAccess.IsTutorialClear(new(), _event, box, OrgelLevel.First));
    }

    [Theory]
    [InlineData(4, true)]
    [InlineData(7, false)]
    public void Only_a_box_completed_within_its_week_records_a_finish_and_only_once(int daysIn, bool isRecorded)
    {
        _event.Unlock(_april1, Today, replaceCurrent: true).ForceComplete();
        OrgelFinish? expected = isRecorded ? new(_april1, Today.AddDays(daysIn)) : null;

        Assert.Equal(
            (expected, isRecorded), (OrgelAccess.ResolveFinished(_event, Today.AddDays(daysIn), out bool recorded), recorded));
        Assert.Equal((expected, false), (OrgelAccess.ResolveFinished(_event, Today.AddDays(daysIn + 1), out recorded), recorded));
    }

    [Fact]
    public void Finishing_an_old_box_does_not_lift_the_hold_on_next_month()
    {
        OrgelAccess.RecordFinish(_event, _april4, Today);
        OrgelAccess.RecordFinish(_event, new(3, 1), Today.AddDays(1));
        OrgelFinish? finish = _event.FinishedAsOf(Today.AddDays(1));

        Assert.True(OrgelAccess.IsHeldByFinish(finish, _may1, Today.AddDays(20), out GameDate? day1));
        Assert.Equal("2024-05-01", $"{day1}");
        Assert.False(OrgelAccess.IsHeldByFinish(finish, _may1, Today.AddDays(21), out _));
    }

    [Fact]
    public void The_calendar_shows_when_each_box_would_begin()
    {
        Assert.Equal(["2024-04-10", "2024-04-10", "2024-05-01", "2025-03-01"], FirstDays());

        _event.Unlock(_april1, Today.AddDays(-2), replaceCurrent: true);
        Assert.Equal(["2024-04-08", "2024-04-15", "2024-05-01", "2025-03-01"], FirstDays());

        IEnumerable<string> FirstDays() =>
            new[] { _april1, _april2, _may1, new(3, 1) }.Select(key => $"{OrgelAccess.GetCalendarD1(_event, key, Today, null)}");
    }

    [Fact]
    public void A_daily_player_finishes_four_boxes_in_every_month_of_a_year()
    {
        _clock.Advance(21 * Second._1D.Val);
        OrgelKey next = _may1;
        for (int day = 0; day < 365; day++, _clock.Advance(Second._1D.Val))
        {
            OrgelFinish? finish = OrgelAccess.ResolveFinished(_event, Today);
            if (_event.UpdateCurrent(Today, finish) is null
                && OrgelAccess.GetCalendarD1(_event, next, Today, finish) == Today.CalendarDay)
            {
                Assert.True(OrgelAccess.IsUnlockableOrPlayable(_event, next));
                Assert.Equal(next.Ord.Idx() * 7 + 1, Chrono.LocalNow().Day);
                _event.Unlock(next, Today, replaceCurrent: true);
                next = next.NextInCurrentOrNextMonth();
            }
            if (_event.Current is { } box && OrgelAccess.GetLevelNow(Today, box.StartDate, OrgelPeriod.Moon) == OrgelLevel.Last)
            {
                box.State.ForceComplete();
                OrgelAccess.RecordFinish(_event, box.Key, Today);
            }
        }
        Assert.Equal(48, _event.CountCompleted());
    }
}
