using Lanternloft.GameRules;
using Lanternloft.Nonogram;
using Lanternloft.Tests.GameRules;
using Lanternloft.Text;
using Lanternloft.Trials;
using Lanternloft.UI;

namespace Lanternloft.Tests.Nonogram;

// The first picture is the oak tree, rows from the top: #.### ..### ...#. ##### #####
[Collection(typeof(SharedState))]
public sealed class FirstBoardTests : IDisposable
{
    readonly TempFolder _data = new();
    readonly LogCapture _log = new();

    Stage _stage;
    FirstBoardScreen _screen;

    public FirstBoardTests() => (_stage, _screen) = Start();

    GameModel Model => _screen.Play!.Model;

    public void Dispose()
    {
        _stage.Dispose();
        _data.Dispose();
        _log.Dispose();
        Assert.Empty(_log.Messages);
    }

    [Fact]
    public void A_drag_keeps_to_its_row_and_a_finished_lane_crosses_itself()
    {
        _stage.Press(At(2, 3));
        _stage.MoveMouse(At(3, 3));
        _stage.MoveMouse(At(9, 1));
        _stage.Release(At(9, 1));

        Assert.Equal(["xxOOO", "_____", "_____"], Rows(3, 2, 1));
    }

    [Fact]
    public void A_click_that_slips_over_the_edge_of_its_cell_stays_a_click()
    {
        _stage.Drag(At(0.47f, 4), At(0.53f, 4), frames: 2);
        _stage.Drag(At(0.47f, 0), At(0.53f, 0), frames: 2);

        Assert.Equal(["O____", "O____"], Rows(4, 0));
    }

    [Fact]
    public void A_drag_that_begins_at_the_edge_of_its_row_still_goes_the_way_of_the_hand()
    {
        _stage.Drag(At(0, 0.48f), At(4, 0.9f), frames: 40);

        Assert.Equal(["_____", "OOOOO"], Rows(1, 0));
    }

    [Fact]
    public void A_mistake_stops_the_stroke_and_three_in_a_row_cost_a_star()
    {
        _stage.Drag(At(0, 4), At(4, 4));
        Assert.Equal(["O____"], Rows(4));
        Assert.Equal(3, _screen.Play!.Mode.StarCount);

        _stage.Click(At(1, 4));
        _stage.Click(At(1, 4));

        Assert.Equal(2, _screen.Play.Mode.StarCount);
    }

    [Fact]
    public void The_other_tools_cross_out_and_set_and_erase_markers()
    {
        _stage.Tap(Key.Space);
        _stage.Click(At(0, 2));
        _stage.Click(CenterOf("Marker"));
        _stage.Drag(At(4, 2), At(0, 2));
        _stage.Drag(At(2, 2), At(3, 2));

        Assert.Equal(["x?__?"], Rows(2));
    }

    [Fact]
    public void Picture_board_and_stars_are_there_again_after_closing_in_the_middle_of_a_stroke()
    {
        _stage.Tap(Key.Right);
        Coord empty = CellIndexUtils.RangeSquare(10).First(cell => Model.Fillable(cell) && Model.LevelData[cell].IsX()).Coord(10);
        Coord filled = CellIndexUtils.RangeSquare(10).First(cell => Model.LevelData[cell].IsO()).Coord(10);
        for (int mistake = 0; mistake < 3; mistake++) _stage.Click(At(empty.X, empty.Y));
        _stage.Press(At(filled.X, filled.Y));

        _stage.Session.Close();
        _stage.Dispose();
        (_stage, _screen) = Start();

        Assert.Equal((10, FillState.O, 2), (Model.LevelData.Size, Model.BoardModel[filled], (int)_screen.Play!.Mode.StarCount));
    }

    [Theory]
    [InlineData(540, 960)]
    [InlineData(1280, 720)]
    public void Boards_of_all_four_sizes_can_be_solved_and_then_show_their_colours(int width, int height)
    {
        _stage.Resize(width, height);
        foreach (int size in new[] { 5, 10, 15, 20 })
        {
            _stage.Step();
            LevelData level = Model.LevelData;
            Assert.Equal(size, level.Size);
            for (int row = 0; row < size; row++)
                foreach (LaneSpan block in level.Blocks[Lane.H(row)])
                    _stage.Drag(At(block.Begin, row), At(block.End - 1, row), frames: 1);
            _stage.Pass(seconds: 1.5);

            CellIndex first = CellIndexUtils.RangeSquare(size).First(cell => level[cell].IsO());
            RectNode picture = Find("Picture");
            Vector2 share = (first.Coord(size).VF + new Vector2(0.5f)) / size;
            Vector2 shown = ToScreen(picture, picture.LocalRect.Min + picture.LocalRect.Size * share);
            Assert.Equal(level.ColorMatrix.Colors[first], _stage.Look()[(int)shown.X, (int)shown.Y]);
            Assert.Equal(_screen.Play!.Name, Find("Ribbon").SceneObject.GetDown<LText>(Search.Any)!.ShownText);
            Assert.Equal(3, _screen.Play.Mode.StarCount);

            _stage.Click(CenterOf("Next"));
        }
        Assert.Equal("Orange", _screen.Play!.Name);
    }

    [Fact]
    public void A_board_under_a_resting_mouse_costs_nothing()
    {
        _stage.Click(At(0, 0));
        _stage.Pass(seconds: 1);

        Assert.Equal(0, Allocations.Of(() => _stage.Step(10)));
    }

    (Stage, FirstBoardScreen) Start()
    {
        var stage = new Stage(options: new() { DataFolder = _data.Path });
        var screen = FirstBoardScreen.Open(UICanvas.Raise().Content, new NonogramSnapshotStore(new GameSnapshotIO.Disk()));
        stage.Step();
        return (stage, screen);
    }

    IEnumerable<string> Rows(params int[] rows) => rows.Select(row => Model.Text(Lane.H(row)));

    RectNode Find(string name) => _screen.Node.FindDeep(name)!.Rect!;

    /// <summary>Whole numbers are the middles of cells.</summary>
    Vector2 At(float x, float y)
    {
        RectF first = new FirstBoardLayout(Model.LevelData).CellArea((0, 0));
        return ToScreen(Find("Field"), first.Center + new Vector2(x, y) * first.Size);
    }

    Vector2 CenterOf(string name) => ToScreen(Find(name), Find(name).LocalRect.Center);

    static Vector2 ToScreen(RectNode rect, Vector2 local) =>
        rect.SceneObject.GetUp<Canvas>(Search.Any)!.Camera!.WorldToScreen(rect.ToWorld(new(local, 0)));
}
