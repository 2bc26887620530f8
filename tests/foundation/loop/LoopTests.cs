/*
 * Checks the clocks, the owners' time-scale factors and the choice of frame rate, by stepping
 * frames of a chosen length through Frames. The speed and the display's refresh rate are static,
 * so the class joins the SharedState collection, whose classes xUnit does not run in parallel, and
 * Dispose resets both after each test.
 */
namespace Lanternloft.Tests.Foundation;

[Collection(typeof(SharedState))]
public sealed class LoopTests : IDisposable
{
    readonly Frames _frames = new();
    /// <summary>
    /// xUnit builds a new instance for each test, so this holds the rate from before the test
    /// changed it.
    /// </summary>
    readonly (int, int) _refreshRate = GameWindow.RefreshRate;

    public void Dispose()
    {
        TimeScale.Clear();
        GameWindow.RefreshRate = _refreshRate;
        _frames.Dispose();
    }

    [Fact]
    public void The_held_clock_ignores_the_time_scale_and_never_jumps()
    {
        HeldClock.Init();
        TimeScale.Set(this, 0);

        _frames.Step(seconds: 0.25);
        // The 600 seconds are cut to Clocks.MaxStep while the 0.25 before them counted in full.
        _frames.Step(seconds: 600);

        Assert.Equal((Clocks.MaxStep, 0.25 + Clocks.MaxStep), (HeldClock.Step, HeldClock.Now));
    }

    [Fact]
    public void The_held_clock_tells_frames_apart_after_a_year_without_a_restart()
    {
        double year = TimeSpan.FromDays(365).TotalSeconds;
        HeldClock.Init(year);

        _frames.Step(seconds: 0.001);

        // After 31,536,000 seconds neighbouring floats lie 2 seconds apart, so a clock kept in
        // float would lose this step of 0.001.
        Assert.Equal(0.001, HeldClock.Now - year, 1e-6);
    }

    [Fact]
    public void The_speed_is_the_product_of_all_owners_factors()
    {
        object other = new();
        TimeScale.Set(this, 3);
        // A second factor from the same owner replaces its first: 2 × 0.25 gives 0.5, where 3 × 2
        // × 0.25 would give 1.5.
        TimeScale.Set(this, 2);
        TimeScale.Set(other, 0.25f);
        Assert.Equal(0.5f, Clocks.TimeScale);

        TimeScale.Unset(this);
        Assert.Equal(0.25f, Clocks.TimeScale);

        TimeScale.Clear();
        Assert.Equal(1, Clocks.TimeScale);
    }

    /// <summary>
    /// A display rate of 0 stands for an unknown display and caps nothing. A target of 0 then runs
    /// at 60.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 60)]
    [InlineData(120, 0, 120)]
    [InlineData(120, 75, 75)]
    [InlineData(120, 144, 120)]
    public void The_frame_rate_is_capped_by_a_known_display(int target, int display, int running)
    {
        (FrameLoop.TargetRate, GameWindow.RefreshRate) = (target, (display * 1000, 1000));

        Assert.Equal(running, FrameRate.Running());
    }
}
