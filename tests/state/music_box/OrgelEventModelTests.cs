using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Tests.State;

[Collection(typeof(SharedState))]
public sealed class OrgelEventModelTests : IDisposable
{
    readonly FixedClock _clock = new("2024-04-10 06:30", zoneHours: 9);
    readonly OrgelEventModel _model = OrgelEventModel.Newb();

    public void Dispose() => _clock.Dispose();

    [Fact]
    public void The_last_filbert_comes_back_with_the_next_period()
    {
        _model.SpendFilbert(Chrono.Now());
        _model.SpendFilbert(Chrono.Now());

        _clock.Set("2024-04-10 06:59:59");
        Assert.False(_model.UpdateFilbert(Chrono.Now()));
        _clock.Advance(1);
        Assert.Equal([true, false], [_model.UpdateFilbert(Chrono.Now()), _model.UpdateFilbert(Chrono.Now())]);
        Assert.Equal(1, _model.Filbert.Value);
    }

    [Fact]
    public void Filberts_stop_at_what_the_save_can_hold()
    {
        _model.SetFilbert(new(254), Chrono.Now());
        Assert.False(_model.IsFilbertFull);

        _model.EarnFilbertWithReschedule();
        _model.EarnFilbertWithReschedule();

        Assert.Equal((255, true), (_model.Filbert.Value, _model.IsFilbertFull));
    }

    [Fact]
    public void Earlier_weeks_of_an_unlocked_one_count_as_completed()
    {
        _model.Unlock(new(3, 2), Day("03-08"), replaceCurrent: true).SetCompleted(OrgelLevel.First);

        Assert.Equal((true, false), (_model.IsCompleted(new OrgelKey(3, 1)), _model.IsCompleted(new OrgelKey(3, 3))));
        Assert.Equal((1, 15), (_model.CountCompleted(), _model.SumCompletedLevel()));
        Assert.Equal(OrgelOrd._3, _model.GetComingEventOfMonth((Month)3));
    }

    [Fact]
    public void One_more_level_of_the_same_week_puts_a_copy_ahead()
    {
        var other = OrgelEventModel.Newb();
        other.UnlockKeepCurrent(new(3, 1));
        _model.UnlockKeepCurrent(new(3, 1)).SetCompleted(OrgelLevel.Last);

        Assert.Equal((true, false), (_model.HasProgressBeyond(other), other.HasProgressBeyond(_model)));
    }

    [Theory]
    [InlineData(null, "04-16", true)]
    [InlineData(null, "04-17", false)]
    [InlineData("04-12", "04-12", true)]
    [InlineData("04-12", "04-13", false)]
    public void A_week_ends_after_seven_days_or_the_day_after_its_finish(string? finished, string today, bool isRunning)
    {
        OrgelState state = _model.Unlock(new(4, 1), Day("04-10"), replaceCurrent: true);
        if (finished is not null) state.ForceComplete();
        Assert.Equal("2024-04-17 07:00:00 (Local)", _model.Current!.EndExc.ToString());
        Assert.False(_model.Current.IsAlive(_model.Current.EndExc, out _));

        OrgelFinish? finish = finished is null ? null : new(state.Key, Day(finished));
        Assert.Equal(isRunning, _model.UpdateCurrent(Day(today), finish) is not null);
    }

    [Theory]
    [InlineData(401, "04-20", 402, "2024-04-20")]
    [InlineData(401, "05-02", 402, "")]
    [InlineData(401, "03-28", 402, "2024-04-01")]
    [InlineData(404, "04-20", 501, "2024-05-01")]
    [InlineData(404, "05-03", 501, "2024-05-03")]
    [InlineData(1204, "12-31", 101, "2025-01-01")]
    public void A_week_starts_only_in_its_own_month(ushort pred, string floor, ushort successor, string first)
    {
        var (from, to) = (OrgelKey.FromD4(pred), OrgelKey.FromD4(successor));

        Assert.Equal(first, $"{OrgelCurrentModel.SuccessorCalendarDay1(from, Day(floor).CalendarDay, to)}");
    }

    [Fact]
    public void A_finished_week_holds_the_next_back_until_the_following_day()
    {
        OrgelState state = _model.Unlock(new(4, 1), Day("04-10"), replaceCurrent: true);
        var finish = new OrgelFinish(state.Key, Day("04-12"));
        Assert.False(_model.TryReleaseCompleted(new(4, 2), finish.Day, finish, out _));

        state.ForceComplete();
        Assert.False(_model.TryReleaseCompleted(new(4, 3), finish.Day, finish, out _));
        Assert.True(_model.TryReleaseCompleted(new(4, 2), finish.Day, finish, out OrgelDate start));
        Assert.Equal((Day("04-13"), null), (start, _model.Current));
    }

    [Fact]
    public void The_week_to_show_is_this_months_then_an_unfinished_one_then_a_neighbours()
    {
        foreach (ushort key in new ushort[] { 102, 203, 301, 501 }) _model.UnlockKeepCurrent(OrgelKey.FromD4(key));
        _model.LastPlayed = new(1, 2);

        List<string> shown = [];
        while (shown.Count < 16)
        {
            OrgelKey key = _model.ResolveBestMatch(Chrono.LocalNow())!.Value;
            if (_model.IsLocked(key)) _model.UnlockKeepCurrent(key);
            _model[key].ForceComplete();
            shown.Add(key.D4);
        }

        Assert.Equal("0401 0402 0403 0404 0102 0301 0203 0501 0502 0503 0504 0302 0303 0304 0102 0102", string.Join(' ', shown));
    }

    [Fact]
    public void Open_levels_are_found_and_the_last_one_pays_no_pencil()
    {
        var state = new OrgelState(new(4, 1), new(0b11_1111_1101_1011), OrgelPhase.Reward2);
        var (second, fifth) = ((OrgelLevel)2, (OrgelLevel)5);

        Assert.Equal([second, fifth], [state.FirstIncompleteLevel(), state.FirstFutureIncompleteLevel(second)]);
        Assert.Null(state.FirstFutureIncompleteLevel(fifth));
        Assert.True(state.PaysOrnamentPencil(fifth));
        state.SetCompleted(second);
        Assert.False(state.PaysOrnamentPencil(fifth));
    }

    static OrgelDate Day(string monthAndDay) => OrgelDate.FromLocal(FixedClock.Local($"2024-{monthAndDay} 12:00"));
}
