using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

public sealed class StrokePathTests
{
    [Theory]
    [InlineData(0.5f, MathF.Tau, 1, 4)]
    [InlineData(0.5f, 1, 1, 1)]
    [InlineData(100, MathF.PI / 2, 0.25f, 12)]
    [InlineData(1e9f, MathF.Tau, 0.25f, 1024)]
    public void Arcs_get_the_steps_that_their_tolerance_needs(float radius, float sweep, float tolerance, int steps) =>
        Assert.Equal(steps, StrokePath.ArcSteps(radius, sweep, tolerance));

    [Fact]
    public void Radii_shrink_together_and_stay_sharp_or_round()
    {
        Assert.Equal(new CornerRadii(10), new CornerRadii(16).ClampTo(new(20, 100)));
        Assert.Equal(new CornerRadii(15, 5, 0, 2), new CornerRadii(30, 10, -3, 4).ClampTo(new(20, 100)));
        Assert.Equal(new CornerRadii(0.001f, 0, 6, 0), new CornerRadii(1, 0, 8, -1).Offset(-2));
    }

    [Fact]
    public void A_rectangle_runs_clockwise_from_the_middle_of_its_top()
    {
        var path = new StrokePath();

        path.SetRect(new(0, 0, 20, 10), new CornerRadii(0), tolerance: 1);

        Assert.Equal(
            [new(new(10, 10)), new(new(20, 10), true), new(new(20, 0), true), new(new(0, 0), true), new(new(0, 10), true)],
            path.Points);
    }

    [Fact]
    public void A_smooth_polyline_passes_through_its_points_and_a_straight_corner_is_not_rounded()
    {
        var path = new StrokePath();

        path.SetPolyline(new(0, 0, 100, 100), [new(0, 0), new(0.5f, 1), new(0.5f, 1), new(1, 0)], 0, smooth: true, 0.25f);
        Assert.Single(path.Points, point => Vector2.Distance(point.Pos, new(50, 100)) < 0.01f);
        Assert.InRange(path.Points.Count, 20, 60);

        path.SetPolyline(new(0, 0, 100, 100), [new(0, 0), new(0.5f, 0), new(1, 0)], cornerRadius: 9, smooth: false, 0.25f);
        Assert.Equal([false, true, false], path.Points.Select(point => point.Corner));
    }
}
