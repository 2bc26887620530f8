namespace Lanternloft.Tests.Foundation;

public sealed class CounterTests
{
    [Fact]
    public void A_timer_tells_only_of_the_step_that_ends_it()
    {
        Timer timer = new(1), over = new(0);

        Assert.Equal([false, false, true, false], Enumerable.Range(0, 4).Select(_ => timer.Advance(0.4f)).ToArray());
        Assert.Equal((true, false), (over.IsDone, over.Advance(1)));
    }

    [Fact]
    public void A_toggle_tells_whether_it_changed()
    {
        var toggle = new BinaryToggle();

        Assert.Equal([false, true, false, true, true], [toggle.Off(), toggle.On(), toggle.On(), toggle, toggle.Off()]);
    }

    [Fact]
    public void Holders_count_once_each_and_by_identity()
    {
        object a = 1, b = 1;
        var holds = new ObjectCounter(2);

        Assert.Equal([true, false, false], [holds.Set(a), holds.Set(a), holds.Set(b)]);
        Assert.Equal([false, false, true], [holds.Unset(a), holds.Unset(a), holds.Unset(b)]);
    }

    [Fact]
    public void A_release_too_many_is_logged_and_ignored()
    {
        using var log = new LogCapture();
        var holds = new ToggleCounter();

        Assert.Equal([true, false, false, true, false], [holds.Set(), holds.Set(), holds.Unset(), holds.Unset(), holds.Unset()]);
        Assert.Equal(0, holds.Count);
        log.AssertOnly("already unset");
    }
}
