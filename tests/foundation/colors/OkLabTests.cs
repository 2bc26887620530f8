namespace Lanternloft.Tests.Foundation;

public sealed class OkLabTests
{
    [Theory]
    [InlineData(0xFFFFFF, 1, 0, 0)]
    [InlineData(0x000000, 0, 0, 0)]
    [InlineData(0xFF0000, 0.628, 0.2249, 0.1258)]
    [InlineData(0x00FF00, 0.8664, -0.2339, 0.1795)]
    [InlineData(0x0000FF, 0.452, -0.0325, -0.3115)]
    [InlineData(0x808080, 0.5999, 0, 0)]
    public void Colours_have_their_known_values_and_come_back_the_same(uint rgb, float l, float a, float b)
    {
        OkLab lab = OkLab.FromSrgb(Color.FromRgb(rgb) with { A = 0.5f });

        Assert.InRange(Vector3.Distance(new(l, a, b), new(lab.L, lab.A, lab.B)), 0, 0.0003f);
        Assert.True(lab.InGamut());
        Assert.Equal(Color32.FromRgb(rgb), (Color32)lab.ToSrgb(1));
    }

    [Theory]
    [InlineData(-0.00005f, true)]
    [InlineData(-0.0002f, false)]
    [InlineData(1.2f, false)]
    public void The_gamut_forgives_rounding_and_what_lies_beyond_is_clamped(float red, bool isInside)
    {
        OkLab lab = OkLab.FromLinear(red, 0.2f, 0.2f);

        Assert.Equal(isInside, lab.InGamut());
        Assert.Equal(MathF.Round(red), lab.ToSrgb(1).R, tolerance: 1e-5);
    }
}
