namespace Lanternloft.Tests.Foundation;

public sealed class GeometryTests
{
    [Theory]
    [InlineData(1080, 1920, 0, 1080)]
    [InlineData(1536, 2048, 0, 1536)]
    [InlineData(2048, 1536, 448, 1152)]
    [InlineData(1001, 999, 126, 749)]
    public void The_screen_box_is_centred_and_never_wider_than_three_to_four(int width, int height, int x, int boxWidth) =>
        Assert.Equal(new(x, 0, boxWidth, height), ScreenBox.Of(width, height));

    [Fact]
    public void The_bars_lie_outside_the_viewport()
    {
        Assert.Equal(new(0.21875f, 0, 0.5625f, 1), ScreenBox.ViewportOf(2048, 1536));
        Assert.Equal(RectF.Unit, ScreenBox.ViewportOf(0, 100));
        Assert.Equal([true, false, false, true], ((float[])[100, 448, 1599, 1600]).Select(x => IsOnBars(2048, x)));
        Assert.False(IsOnBars(1000, -5));

        static bool IsOnBars(int width, float x) => ScreenBox.OnBars(ScreenBox.Of(width, 1536), new(x, 0));
    }

    [Theory]
    [InlineData(0.5625f, 16)]
    [InlineData(1, 12)]
    public void The_camera_shows_the_same_width_in_the_screen_box(float aspect, float size) =>
        Assert.Equal(size, CameraExtensions.OrthoSizeToBe(9, aspect));

    [Fact]
    public void An_area_is_positive_counter_clockwise()
    {
        Vector2[] square = [new(1, 1), new(2, 1), new(2, 2), new(1, 2)];
        Assert.Equal(1, square.SignedArea());

        Array.Reverse(square);
        Assert.Equal(-1, square.SignedArea());
    }

    [Fact]
    public void Bounds_hold_all_they_are_given_and_no_more()
    {
        Assert.Equal(new(0, -1, 3, 2), RectF.Unit.Encapsulate(new(2, -1, 1, 1)));
        Assert.Equal(new(1, 2, 3, 5), VectorUtils.Encapsulate2D([new(4, 2, 9), new(1, 7, 0)]));
        Assert.Equal(default, VectorUtils.Encapsulate2D([]));
    }

    [Fact]
    public void Runs_of_points_are_scaled_then_moved_and_keep_their_depth()
    {
        Vector3[] source = [new(1, 2, 0), new(3, 4, 0)], moved = [new(9), new(9), new(9)];

        VectorUtils.TranslateXScale(source, moved, index: 1, count: 1, tx: 10, scale: 2);
        VectorUtils.TranslateYScale(source.AsSpan(..1), moved, destinationIndex: 2, ty: 10, sx: 2, sy: 3);

        Assert.Equal([new(9), new(16, 8, 9), new(2, 16, 9)], moved);
    }
}
