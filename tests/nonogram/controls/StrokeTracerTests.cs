using Lanternloft.GameRules;
using Lanternloft.Nonogram;

namespace Lanternloft.Tests.Nonogram;

public sealed class StrokeTracerTests : ITouchControlEventListener
{
    static readonly CellWindow _board = new((0, 0), (9, 9));

    readonly List<string> _heard = [];
    readonly StrokeTracer _tracer;
    int _strokesUntilMistake = int.MaxValue;

    public StrokeTracerTests() => _tracer = new(this);

    public bool ConfirmsOnRelease { get; private set; }

    [Theory]
    [InlineData("22 53 56", "22 22-52")]                 // the first step locks the axis
    [InlineData("22 44", "22 22-24")]                    // a tie is vertical
    [InlineData("22 52 12", "22 22-52 52-12")]
    [InlineData("22 f2", "22 22-92")]                    // a flick past the edge
    public void A_finger_keeps_to_its_lane(string way, string strokes) => Assert.Equal(strokes, Trace(way, isPen: false));

    [Theory]
    [InlineData("00 22", "00 00-01 01-11 11-12 12-22")]  // at a corner it steps up first
    [InlineData("00 70", "00 00-70")]
    [InlineData("50 20 23", "50 50-20 20-23")]
    [InlineData("80 b0 b3 73", "80 80-90 93-73")]        // out of the board, and in again elsewhere
    public void A_pen_paints_every_cell_that_it_crosses(string way, string strokes) =>
        Assert.Equal(strokes, Trace(way, isPen: true));

    [Fact]
    public void A_preview_frees_its_axis_at_the_start_and_stops_at_the_edge()
    {
        ConfirmsOnRelease = true;

        Assert.Equal("?22 ?22-52 ?22 ?22-29", Trace("22 53 22 3f", isPen: false));
        Assert.Equal(new Stroke((2, 2), LaneDirection.Up, 8), _tracer.Clear());
    }

    [Fact]
    public void A_preview_changes_only_when_the_pointer_reaches_another_cell()
    {
        ConfirmsOnRelease = true;

        Assert.Equal("?22 ?22-52 ?22 ?22-24", Trace("22 53 23 23 24", isPen: false));
    }

    [Fact]
    public void A_preview_takes_the_cell_into_which_the_mouse_had_only_slipped_once_it_moves_on_there()
    {
        ConfirmsOnRelease = true;
        _tracer.Press((2, 2), (2, 2), mouseAt: new(2.9f, 2.5f));
        _tracer.MoveTo(new(3.1f, 2.5f), _board);
        _tracer.MoveTo(new(3.4f, 2.5f), _board);

        Assert.Equal(["?22", "?22-32"], _heard);
    }

    [Fact]
    public void After_tap_assist_the_axis_is_measured_from_the_finger()
    {
        _tracer.Press(pressed: (2, 2), start: (2, 3));
        _tracer.MoveTo(new(2.9f, 2.1f), _board);
        _tracer.MoveTo(new(3.5f, 2.5f), _board);

        Assert.Equal(["23", "23-33"], _heard);
    }

    [Fact]
    public void A_mistake_ends_what_is_left_of_a_pens_way()
    {
        _strokesUntilMistake = 2;

        Assert.Equal("00 00-01", Trace("00 22 55", isPen: true));
    }

    bool ITouchControlEventListener.TryBegin(bool secondary) => true;

    Coord ITouchControlEventListener.Resolve(BoardPress press) => press.Cell;

    void ITouchControlEventListener.OnHold(Coord? cell, bool presses) { }

    void ITouchControlEventListener.OnPreview(Stroke? stroke) => _heard.Add(stroke is { } shown ? $"?{Text(shown)}" : "?");

    void ITouchControlEventListener.OnStroke(Stroke stroke, StrokeGesture gesture)
    {
        _heard.Add(Text(stroke));
        if (--_strokesUntilMistake == 0) _tracer.Clear();
    }

    static string Text(Stroke stroke) => stroke[stroke.Length - 1] is var end && end == stroke.From
        ? $"{end.X}{end.Y}"
        : $"{stroke.From.X}{stroke.From.Y}-{end.X}{end.Y}";

    /// <param name="way">Cells as two hexadecimal digits, column and row.</param>
    string Trace(string way, bool isPen)
    {
        IEnumerable<int> cells = way.Split(' ').Select(cell => Convert.ToInt32(cell, 16));
        Vector2[] points = [.. cells.Select(xy => new Vector2(xy / 16 + 0.5f, xy % 16 + 0.5f))];
        Coord first = StrokeTracer.Floor(points[0]);
        _tracer.Press(first, first, isPen ? points[0] : null);
        foreach (Vector2 point in points[1..]) _tracer.MoveTo(point, _board);
        return string.Join(' ', _heard);
    }
}
