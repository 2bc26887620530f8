using Lanternloft.Features;
using Lanternloft.GameRules;

namespace Lanternloft.Tests.Features;

public sealed class TowerStackCurvesTests
{
    [Fact]
    public void A_tower_of_one_room_pops_twice_and_gets_its_roof_back()
    {
        var curves = new TowerStackCurves(floors: 2, orthoSize: 16);

        Assert.Equal([0.6f, 0.9f], curves.Pops.ToArray().Select(pop => MathF.Round(pop, 4)));
        Assert.Equal(1.65f, curves.Duration, 0.0001f);
        Assert.Equal(0, curves.RoofAt(0.4f));
        Assert.Equal(curves.Height + 15, curves.RoofAt(0.951f), 0.01f);
        Assert.Equal(curves.Height, curves.RoofAt(curves.Duration), 0.001f);
    }

    [Theory]
    [InlineData(0.59f, 0)]
    [InlineData(0.6f, 0.3f)]
    [InlineData(0.716f, 1.07f)]
    [InlineData(0.81f, 1)]
    public void A_floor_swells_from_nothing_and_overshoots(float t, float scale) =>
        Assert.Equal(scale, new TowerStackCurves(2, 16).Swell(0, t), 0.002f);

    [Theory]
    [InlineData(6, 12)]
    [InlineData(37, 12)]
    [InlineData(37, 16)]
    [InlineData(20, 24)]
    public void The_camera_chases_a_tall_stack_to_its_top_with_the_roof_out_of_sight(int floors, float orthoSize)
    {
        var curves = new TowerStackCurves(floors, orthoSize);

        Assert.Equal(curves.LaidOffset, curves.CameraAt(0.9f), 0.001f);
        for (float t = curves.Pops[4]; t < curves.FallFrom; t += 0.01f)
            Assert.True(curves.RoofAt(t) > curves.CameraAt(t) + orthoSize, $"The roof shows at {t}.");
        Assert.Equal(floors * TowerGeometry.BoxHeight + 13 - orthoSize, curves.CameraAt(curves.Duration), 0.001f);
    }

    [Fact]
    public void The_floors_that_the_camera_has_overtaken_pop_together()
    {
        float[] pops = [.. new TowerStackCurves(37, 16).Pops];

        Assert.Equal(pops.Order(), pops);
        Assert.Equal(pops[^1], pops[^2]);
        Assert.Equal(0.08f, pops[20] - pops[19], 0.0001f);
    }

    [Fact]
    public void The_roof_wobbles_alike_at_any_frame_rate_and_comes_to_rest()
    {
        var curves = new TowerStackCurves(3, 16);
        TowerStackSpring smooth = new(curves), choppy = new(curves);
        float justLanded = curves.Duration + 0.06f;

        for (float t = 0; t < justLanded; t += 1 / 144f) smooth.Simulate(t);
        smooth.Simulate(justLanded);
        choppy.Simulate(justLanded);
        Assert.Equal(smooth.Squash, choppy.Squash);
        Assert.InRange(smooth.Squash, -0.35f, -0.05f);
        Assert.False(smooth.Rests);

        smooth.Simulate(curves.Duration + 1);
        Assert.True(smooth.Rests);
    }
}
