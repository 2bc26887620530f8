using Lanternloft.State;

namespace Lanternloft.Tests.State;

public sealed class ChoreScheduleTests
{
    [Fact]
    public void No_chore_comes_until_one_is_scheduled_and_its_time_is_reached()
    {
        var now = new StandardTime(100_000);
        var schedule = new ChoreScheduleModel();
        Assert.False(schedule.IsBootstrapped() || schedule.IsAvailable(now));

        schedule.Reset(now);

        Assert.True(schedule.IsBootstrapped());
        Assert.Equal((false, true), (schedule.IsAvailable(now.AddSec(-1)), schedule.IsAvailable(now)));
    }
}
