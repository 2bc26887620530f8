namespace Lanternloft.Tests.Engine;

public sealed class CurveTests
{
    [Theory]
    [InlineData(-1, 0)]
    [InlineData(0.5f, 1.25f)]   // the first stretch is the parabola 3t - t²
    [InlineData(2, 2)]
    [InlineData(2.9f, 2)]
    [InlineData(3, 7)]
    [InlineData(9, 7)]
    public void A_curve_bends_by_its_slopes_steps_at_infinite_ones_and_keeps_its_ends(float time, float value)
    {
        var curve = new KeyedCurve(new(3, 7), new(0, 0, OutSlope: 3), new(2, 2, InSlope: -1, OutSlope: float.PositiveInfinity));

        Assert.Equal(value, curve.Evaluate(time), precision: 5);
    }

    [Theory]
    [InlineData(GradientMode.Blend, 0, 0, 1)]
    [InlineData(GradientMode.Blend, 0.375f, 0.25f, 0.625f)]
    [InlineData(GradientMode.Blend, 2, 1, 0)]
    [InlineData(GradientMode.Fixed, 0.25f, 0, 0)]
    [InlineData(GradientMode.Fixed, 0.3f, 1, 0)]
    public void A_gradient_mixes_colour_and_alpha_apart(GradientMode mode, float time, float grey, float alpha)
    {
        var gradient = new ColorGradient();
        gradient.CopyFrom(new()
        {
            ColorKeys = [new(0.75f, Color.White), new(0.25f, Color.Black)],
            AlphaKeys = [new(0, 1), new(1, 0)],
            Mode = mode,
        });

        Assert.Equal(new Color(grey, grey, grey, alpha), gradient.Evaluate(time));
    }

    [Fact]
    public void Following_takes_the_same_path_at_any_frame_rate_and_never_overshoots()
    {
        Assert.Equal(After(steps: 15), After(steps: 120), precision: 3);
        Assert.InRange(After(steps: 1), 9.8f, 10);

        static float After(int steps)
        {
            float place = 0, velocity = 0;
            for (int i = 0; i < steps; i++) place = SmoothFollow.Step(place, 10, ref velocity, time: 0.15f, step: 0.5f / steps);
            return place;
        }
    }
}
