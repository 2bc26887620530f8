using Lanternloft.GameRules;
using Lanternloft.Nonogram;
using Lanternloft.Tests.GameRules;

namespace Lanternloft.Tests.Nonogram;

[Collection(typeof(SharedState))]
public sealed class BoardZoomTests : IDisposable
{
    // A chequerboard: every lane has more clues than its strip has room for.
    readonly BoardStage _stage = new(Boards.Level(20, cell => (cell.X + cell.Y) % 2 == 0));

    BoardZoom Zoom => _stage.Board.Zoom!;

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void A_pinch_keeps_the_cell_under_the_mouse_and_stops_at_the_largest_zoom()
    {
        Vector2 mouse = _stage.At(12, 7);
        _stage.MoveMouse(mouse);
        _stage.Play("pinch 2");
        _stage.Pass(0.5);
        Assert.Equal(2, Zoom.Zoom, 0.05);
        Assert.True(Vector2.Distance(mouse, _stage.At(12, 7)) < 2);
        Assert.Equal(1, Zoom.Minimap.Shown);

        _stage.Play("pinch 3");
        _stage.Pass(0.5);
        Assert.Equal(Zoom.MaxZoom, Zoom.Zoom);

        _stage.Finish(_stage.Board.UnzoomAsync(CancellationToken.None));
        Assert.Equal((1, Vector2.Zero), (Zoom.Zoom, Zoom.Viewport.Pan));
    }

    [Fact]
    public void A_notch_in_and_a_notch_out_leave_no_zoom()
    {
        _stage.MoveMouse(_stage.At(5, 5));
        _stage.Play("pinch 1.2\n+0.5 pinch 0.84");
        _stage.Pass(0.6);

        Assert.Equal((1, 0), (Zoom.Zoom, Zoom.Minimap.Shown));
    }

    [Fact]
    public void The_middle_button_pans_and_does_not_zoom()
    {
        Zoom.Set(2, new(-400));
        _stage.Play("move 300 500\nbutton middle down 300 500\n+0.1 move 350 450\n+0.1 button middle up 350 450");

        Assert.Equal(2, Zoom.Zoom);
        Assert.True(Vector2.Distance(new(-300), Zoom.Viewport.Pan) < 1);
    }

    [Theory]
    [InlineData(0.05, true, true)]
    [InlineData(0.2, true, false)]
    [InlineData(0.05, false, false)]
    public void A_second_finger_pinches_if_it_comes_soon_and_may(double later, bool allowed, bool pinches)
    {
        Zoom.Pinches = allowed;
        _stage.Play($"touch 1 down 250 400\n+{later} touch 2 down 350 400");
        _stage.Step();

        Assert.Equal(pinches, Zoom.Pinching);
    }

    [Fact]
    public void Zoomed_strips_are_thicker_but_no_longer_and_nothing_leaves_its_window()
    {
        RectNode strip = _stage.Board.ClueLayer.GetClueLane(Lane.H(9)).Rect!;
        Vector2 size = strip.SizeDelta;
        Vector2[] outside = [_stage.At(20.7f, 5), _stage.At(5, -1.6f), _stage.At(-3, -1), _stage.At(20.5f, 23)];
        Screenshot before = _stage.Look();

        Zoom.Set(2, new(-400));
        _stage.Step();

        Screenshot after = _stage.Look();
        Assert.Equal(size with { Y = 2 * size.Y }, strip.SizeDelta);
        Assert.Equal(_stage.At(0, 9).Y, UIStage.CenterOf(_stage.Board.ClueLayer.GetClueLane(Lane.H(9))).Y, 0.01);
        Assert.All(outside, point => Assert.Equal(before[point], after[point]));
    }

    [Fact]
    public void Crowded_numbers_shrink_into_their_strip()
    {
        ClueLayer clues = _stage.Board.ClueLayer;
        foreach (Lane lane in new[] { Lane.H(3), Lane.V(3) })
        {
            RectNode strip = clues.GetClueLane(lane).Rect!;
            Assert.True(strip.LocalRect.Contains(strip.ToLocal(clues.OuterClueEdge(lane)).AsVector2()));
        }
    }

    [Fact]
    public void A_steered_cursor_is_kept_in_view_but_one_at_a_finger_is_not()
    {
        Zoom.Set(2, Vector2.Zero);
        _stage.Board.ShowCursor(CrossCursor.PenAt((15, 15)));
        _stage.Board.ShowCursor(new((15, 15), Painting: false, Held: true));
        _stage.Board.ShowCursor(new((15, 15), Painting: false));
        Assert.Equal(Vector2.Zero, Zoom.Viewport.Pan);

        _stage.Board.ShowCursor(new((15, 14), Painting: false));
        Assert.Equal(new Coord(17, 16), Zoom.Shown.Last);
    }

    [Fact]
    public void A_short_press_on_a_strip_taps_its_lane_and_a_long_one_holds_it()
    {
        List<Lane?> held = [];
        _stage.Board.ClueHold.Held += held.Add;
        _stage.Click(_stage.At(-2, 4));
        Assert.Empty(held);

        _stage.Press(_stage.At(6, 22));
        _stage.Pass(0.4);
        _stage.Release(_stage.At(6, 22));
        Assert.Equal([Lane.V(6), null], held);
        Assert.Equal(["tapX:4"], _stage.Heard);
    }

    [Fact]
    public void A_drag_from_a_strip_goes_on_over_the_board()
    {
        _stage.Drag(_stage.At(-4, 4), _stage.At(1, 4));

        Assert.Equal(["point(0,4)", "point(1,4)"], _stage.Heard);
    }

    [Fact]
    public void A_drag_on_the_row_strips_pans_only_up_and_down()
    {
        Vector2 from = _stage.At(-2, 12);
        Zoom.Set(2, new(-100));
        _stage.Step();
        _stage.Drag(from, from + new Vector2(30, -100));

        Assert.Equal(-100, Zoom.Viewport.Pan.X);
        Assert.Equal(-300, Zoom.Viewport.Pan.Y, 1.0);
    }
}
