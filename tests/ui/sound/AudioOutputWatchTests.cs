using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

public sealed class AudioOutputWatchTests
{
    [Theory]
    [InlineData(0.95, 0.25, new int[0])]
    [InlineData(0.85, 0.25, new[] { 6 })]
    [InlineData(0, 0.25, new[] { 6, 36, 66 })]
    [InlineData(0, 0.75, new int[0])]
    public void A_slow_device_is_reset_once_a_dead_one_twice_a_minute_and_none_for_hitches(
        double rate, double frameSeconds, int[] resetsAt)
    {
        var watch = new AudioOutputWatch();
        IEnumerable<double> frames = Enumerable.Range(0, (int)(70 / frameSeconds)).Select(frame => frame * frameSeconds);

        Assert.Equal(resetsAt, frames.Where(now => watch.IsResetDue(now, now * rate)).Select(now => (int)now).ToArray());
    }
}
