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
    public void A_one_way_toggle_is_set_once_and_a_held_number_fetched_once()
    {
        var (toggle, holder) = (new OneWayToggle(), new IntHolder());
        holder.Set(5);

        Assert.Equal([false, true, false, true], [toggle, toggle.Set(), toggle.Set(), toggle]);
        Assert.Equal([5, 5, 0], [holder.Peek(), holder.Fetch(), holder.Fetch()]);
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
