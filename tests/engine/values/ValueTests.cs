namespace Lanternloft.Tests.Engine;

public class ValueTests
{
    [Theory]
    [InlineData(0xFF0000, 0f)]
    [InlineData(0x00FFFF, 0.5f)]
    [InlineData(0xE0637C, 0.967f)]
    [InlineData(0x808080, 0f)]
    public void A_colour_survives_the_way_through_hsv(uint rgb, float expectedHue)
    {
        var (hue, saturation, value) = Color.FromRgb(rgb).ToHsv();

        Assert.Equal(expectedHue, hue, 0.001f);
        Assert.Equal(Color32.FromRgb(rgb), (Color32)Color.FromHsv(hue, saturation, value));
    }

    [Fact]
    public void A_turned_box_is_enclosed_whole()
    {
        Box3 turned = new Box3(Vector3.Zero, new(4, 2, 0)).Transformed(Matrix4x4.CreateRotationZ(MathF.PI / 2));

        Assert.Equal(0, Vector3.Distance(new(-2, 0, 0), turned.Min), 0.0001f);
        Assert.Equal(0, Vector3.Distance(new(0, 4, 0), turned.Max), 0.0001f);
    }

    [Fact]
    public void A_seed_gives_the_same_numbers_everywhere() => Assert.Equal(0xE220A8397B1DCDAF, new Rng(0).Bits());

    [Fact]
    public void Random_floats_keep_within_ends_that_lie_close_together()
    {
        var (rng, min, max) = (new Rng(1), 0.7f, MathF.BitIncrement(0.7f));

        Assert.Equal([min, max], Enumerable.Range(0, 1000).Select(_ => rng.Float(min, max)).Distinct().Order());
    }

    [Theory]
    [InlineData(-2, 2, new[] { -2, -1, 0, 1 })]
    [InlineData(7, 7, new[] { 7 })]
    public void Random_integers_leave_out_the_upper_end(int min, int max, int[] seen)
    {
        var rng = new Rng(1);

        Assert.Equal(seen, Enumerable.Range(0, 200).Select(_ => rng.Int(min, max)).Distinct().Order());
    }
}
