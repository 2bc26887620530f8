using Lanternloft.UI;

namespace Lanternloft.Tests.UI;

// The generator keeps its working lists in static fields.
[Collection(typeof(SharedState))]
public sealed class StrokeMeshTests
{
    static readonly StrokeStyle _plain = new() { Width = 10, Feather = 1 };

    [Theory]
    [InlineData(StrokeCap.Butt, 10, 1000)]
    [InlineData(StrokeCap.Square, 10, 1100)]
    [InlineData(StrokeCap.Round, 10, 1078.5f)]
    [InlineData(StrokeCap.Butt, 0.5f, 50)]
    public void A_line_has_the_ink_of_its_width_and_caps_even_below_a_pixel(StrokeCap cap, float width, float ink) =>
        Assert.Equal(ink, Draw(Line(100), _plain with { Cap = cap, Width = width }).InkArea(), tolerance: 1.5);

    [Theory]
    [InlineData(StrokeJoin.Miter, 4000)]
    [InlineData(StrokeJoin.Round, 3978.5f)]
    [InlineData(StrokeJoin.Bevel, 3950)]
    public void Joins_neither_overlap_nor_leave_gaps(StrokeJoin join, float ink) =>
        Assert.Equal(ink, Draw(Square(radius: 0), _plain with { Join = join }).InkArea(), tolerance: 6);

    [Theory]
    [InlineData(0.1f)]
    [InlineData(4)]
    public void Edges_fade_over_exactly_one_feather(float feather)
    {
        MeshBuilder mesh = Draw(Line(100), _plain with { Feather = feather });

        float[] across = [.. new[] { -0.5f, 0, 0.5f }.Select(step => MathF.Round(mesh.InkAt(50, 5 + step * feather), 1))];
        Assert.Equal([1, 0.5f, 0], across);
    }

    [Fact]
    public void A_stroke_that_is_being_drawn_keeps_its_width_up_to_its_tip()
    {
        StrokePath path = Square(radius: 20);
        for (float trim = 0.078f; trim < 0.12f; trim += 0.0003f)
        {
            MeshBuilder mesh = Draw(path, _plain with { TrimEnd = trim, Cap = StrokeCap.Round });
            Assert.True(mesh.InkAt(77, 96) > 0.99f, $"There is a notch at a trim of {trim}.");
        }
    }

    [Theory]
    [InlineData(2, 10, false)]
    [InlineData(20, 10, false)]
    [InlineData(20, 10, true)]
    [InlineData(20, 100, false)]
    public void A_filled_shape_is_covered_exactly_once(float radius, float width, bool hasGradient)
    {
        StrokeStyle style = _plain with { Width = width, Fill = true, Gradient = hasGradient ? new() : null };

        MeshBuilder mesh = Draw(Square(radius), style);

        for (float at = 6; at < 95; at += 0.5f)
        {
            Assert.Equal(1, mesh.InkAt(at, at), tolerance: 0.01);
            Assert.Equal(1, mesh.InkAt(49.9f, at + 8), tolerance: 0.01);
        }
    }

    [Fact]
    public void An_outline_without_a_stroke_is_filled_from_its_kernel()
    {
        var arrow = new StrokePath();
        arrow.SetOutline([new(new(0, 0)), new(new(50, 100)), new(new(100, 0)), new(new(50, 60))], kernel: new(50, 80));

        Assert.Equal(2000, Draw(arrow, new() { Fill = true, Feather = 0.1f }).InkArea(), tolerance: 10);
    }

    [Fact]
    public void A_gradient_shows_its_middle_key_on_a_single_segment()
    {
        var gradient = ColorGradient.Through(new(0, Color.Clear), new(0.25f, Color.White), new(1, Color.Clear));

        Assert.Equal(1, Draw(Line(100), _plain with { Gradient = gradient }).InkAt(25, 0), tolerance: 0.01);
    }

    [Theory]
    [InlineData(new float[] { 10 }, 0, false, 1, "0-10 20-30 40-50 60-70 80-90")]
    [InlineData(new float[] { 10, 10 }, 0, true, 1, "0-11 22-33 44-56 67-78 89-100")]
    [InlineData(new float[] { 20, 10, 4 }, 0, false, 1, "0-20 30-34 54-64 68-88 98-100")]
    [InlineData(new float[] { 30, 20 }, -40, false, 1, "0-20 40-70 90-100")]
    [InlineData(new float[] { 30, 20 }, 0, false, 0.6f, "0-30 50-60")]
    [InlineData(new float[] { 0, 30 }, 0, true, 1, "0-0 33-33 67-67 100-100")]
    [InlineData(new float[] { 0, -5 }, 0, true, 0.5f, "0-50")]
    public void Dashes_step_along_a_line(float[] dashes, float offset, bool fit, float trim, string runs) =>
        Assert.Equal(
            runs, Runs(Line(100), _plain with { Dashes = dashes, DashOffset = offset, FitDashes = fit, TrimEnd = trim }));

    [Fact]
    public void A_dash_across_the_start_of_a_closed_path_is_one_piece()
    {
        StrokeStyle style = _plain with { Dashes = [40, 160], DashOffset = 20 };

        Assert.Equal("380-420 180-220", Runs(Square(0), style));
        Assert.Equal(800, Draw(Square(0), style).InkArea(), tolerance: 2);
    }

    [Theory]
    [InlineData(0, "390-410 40-60 90-110 140-160 190-210 240-260 290-310 340-360")]
    [InlineData(50, "29-49 108-128 187-207 265-285")]
    public void Corner_dashes_sit_on_sharp_corners_and_on_the_middles_of_arcs(float radius, string runs) =>
        Assert.Equal(runs, Runs(Square(radius), _plain with { Dashes = [20, 40], DashCorners = true }));

    [Fact]
    public void Far_too_many_dashes_are_logged_and_not_drawn()
    {
        using var log = new LogCapture();

        Assert.False(Draw(Line(100), _plain with { Dashes = [0.01f] }).HasSetUp());
        log.AssertOnly("Too many dashes");
    }

    [Theory]
    [InlineData(StrokeCap.Butt, 0)]
    [InlineData(StrokeCap.Square, 100)]
    [InlineData(StrokeCap.Round, 78.5f)]
    public void A_line_without_length_is_a_dot_in_the_shape_of_its_cap(StrokeCap cap, float ink) =>
        Assert.Equal(ink, Draw(Line(0), _plain with { Cap = cap }).InkArea(), tolerance: 1.5);

    [Fact]
    public void No_path_however_cramped_gives_vertices_that_stray()
    {
        var (random, path) = (new Rng(7), new StrokePath());
        for (int round = 0; round < 600; round++)
        {
            var rect = new RectF(0, 0, Pick(0, 1, 30, 100), Pick(0, 1, 30, 100));
            Vector2[] points =
                [.. Enumerable.Range(0, random.Int(0, 6)).Select(_ => new Vector2(Pick(0, 0.5f, 1), Pick(0, 0.01f, 1)))];
            if (round % 3 == 0) path.SetRect(rect, new(Pick(0, 4, 99), Pick(0, 4), Pick(0, 99), 4), 0.25f);
            else if (round % 3 == 1) path.SetEllipse(rect, 0.25f);
            else path.SetPolyline(rect, points, Pick(0, 8), smooth: random.Int(0, 2) == 0, 0.25f);

            MeshBuilder mesh = Draw(path, _plain with
            {
                Width = Pick(0.2f, 10),
                Join = (StrokeJoin)random.Int(0, 3),
                Cap = (StrokeCap)random.Int(0, 3),
                Fill = true,
                TrimEnd = Pick(0.3f, 1),
                Dashes = random.Int(0, 2) == 0 ? [] : [Pick(0, 7), 5],
                FitDashes = true,
                DashCorners = random.Int(0, 2) == 0,
            });
            foreach (Vector3 at in mesh.Poses.Edit())
                Assert.True(rect.Inset(-40).Contains(at.XY()), $"A vertex lies at {at} in round {round}.");
        }

        float Pick(params float[] values) => values[random.Int(0, values.Length)];
    }

    static StrokePath Line(float length)
    {
        var path = new StrokePath();
        path.SetLine(Vector2.Zero, new(length, 0));
        return path;
    }

    static StrokePath Square(float radius)
    {
        var path = new StrokePath();
        path.SetRect(new(0, 0, 100, 100), new CornerRadii(radius), tolerance: 0.25f);
        return path;
    }

    static MeshBuilder Draw(StrokePath path, StrokeStyle style)
    {
        var builder = new MeshBuilder();
        StrokeMeshGen.Populate(path, style, builder);
        return builder;
    }

    static string Runs(StrokePath path, StrokeStyle style)
    {
        var measured = new MeasuredPath();
        measured.Measure(path);
        return string.Join(' ', new DashPlan().BuildRuns(measured, style).ToArray()
            .Select(run => $"{(int)MathF.Round(run.Start)}-{(int)MathF.Round(run.End)}"));
    }
}
