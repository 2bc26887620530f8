namespace Lanternloft.Tests.Engine;

public class FramePaceTests
{
    [Theory]
    [InlineData(0, 0, 60)]
    [InlineData(-1, 144, 60)]
    [InlineData(120, 0, 120)]
    [InlineData(120, 59.94, 59.94)]
    [InlineData(120, 144, 120)]
    public void The_pace_is_the_lower_of_wish_and_monitor(int target, double refresh, double rate) =>
        Assert.Equal(rate, 1 / FramePace.SecondsPerFrame(target, refresh, waitsForMonitor: false), 0.001);

    [Fact]
    public void Missed_frames_are_not_caught_up_on()
    {
        var pace = new FramePace();

        double[] rests = [.. ((double[])[0.25, 1.5, 9, 9.25]).Select(now => pace.RestAfterFrame(now, secondsPerFrame: 1))];

        Assert.Equal([0.75, 0.5, 0, 0.75], rests);
    }
}
