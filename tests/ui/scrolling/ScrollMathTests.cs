using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

public class ScrollMathTests
{
    static readonly ListMeasures _measures = new(ItemSize: 100, Space: 10, 0, 0, ViewportSize: 320, Horizontal: false);

    [Theory]
    [InlineData(50, 50)]
    [InlineData(200, 135.48f)]
    [InlineData(-100, -35.48f)]
    public void The_rubber_band_shortens_only_what_is_past_an_end(float dragged, float shown)
    {
        var range = new ScrollRange(0, 100);

        Assert.Equal(shown, range.Band(dragged, extent: 100), 0.01f);
        Assert.Equal(dragged, range.Unband(shown, extent: 100), 0.1f);
    }

    [Fact]
    public void The_velocity_of_a_finger_that_speeds_up_is_its_last_and_a_pause_ends_it()
    {
        ScrollSample[] samples = [.. Enumerable.Range(1, 6).Select(i => new ScrollSample(i * 0.01f, 0.01f, i * i))];

        Assert.Equal(1200, ScrollPhysics.EstimateVelocity(samples, now: 0.06f), 1f);
        Assert.Equal(790, ScrollPhysics.LiftVelocity(samples, now: 0.06f), 1f);
        Assert.Equal(0, ScrollPhysics.EstimateVelocity(samples, now: 0.11f));
    }

    [Theory]
    [InlineData(0, 0, 2)]
    [InlineData(95, 0, 3)]
    [InlineData(5500, 50, 52)]
    public void A_line_is_visible_while_any_of_it_is(float distance, int first, int last)
    {
        Assert.Equal((first, last), new PlainListViewLayout(_measures).VisibleItemRange(distance));
        Assert.Equal((first * 3, last * 3 + 2), new GridListViewLayout(_measures, 3, 200).VisibleItemRange(distance));
    }

    [Fact]
    public void A_grid_is_centred_and_as_long_as_its_lines()
    {
        var grid = new GridListViewLayout(_measures with { PaddingStart = 30, PaddingEnd = 5 }, columns: 3, columnSize: 200);

        Assert.Equal([new(-210, -190), new(0, -190), new Vector2(210, -190)], Enumerable.Range(3, 3).Select(grid.ItemLocalPos));
        Assert.Equal((35, 355), (grid.ContentSize(0), grid.ContentSize(7)));
    }

    [Theory]
    [InlineData(4, 0.3f, 0, 0, 4)]
    [InlineData(4, 0.6f, 0, 0, 5)]
    [InlineData(4, 0.2f, 300, 0, 5)]
    [InlineData(4, 0.2f, 1500, 0, 5)]
    [InlineData(4, 0.2f, 0, 500, 5)]
    [InlineData(4, -0.2f, 0, -500, 3)]
    [InlineData(4, 0.1f, 0, 500, 4)]
    [InlineData(3.6f, 0.2f, 0, 500, 5)]
    public void A_released_carousel_turns_one_page_at_most(float began, float dragged, float speed, float lift, int target) =>
        Assert.Equal(target, SnapSpring.ReleaseTarget(from: 4, began, dragged, speed, lift, pitch: 150, ptPerUnit: 1));

    [Theory]
    [InlineData(60)]
    [InlineData(10)]
    [InlineData(5)]
    [InlineData(3)]
    public void A_carousel_comes_to_rest_within_a_second_at_any_frame_rate(int framesPerSecond)
    {
        float position = 300, velocity = 0, dt = 1f / framesPerSecond;
        for (int frame = 0; SnapSpring.Advance(ref position, ref velocity, end: 0, dt, lastDt: dt); frame++)
            Assert.InRange(frame, 0, framesPerSecond);
    }

    [Fact]
    public void One_long_frame_moves_a_carousel_no_further_than_a_short_one()
    {
        float position = 300, velocity = 0;

        SnapSpring.Advance(ref position, ref velocity, end: 0, dt: 0.25f, lastDt: 1f / 60);

        Assert.InRange(position, 290, 299);
    }
}
