using Lanternloft.Nonogram;

namespace Lanternloft.Tests.Nonogram;

[Collection(typeof(SharedState))]
public sealed class TutorialFxTests : IDisposable
{
    readonly HomeStage _stage = new();
    readonly RectNode _root;
    readonly TutorialFxPlayer _fx;

    public TutorialFxTests()
    {
        NonogramActivity puzzle = _stage.StartPuzzle();
        _root = puzzle.BoardEffectRoot;
        var catalog = B.LoadSync<TutorialFxCatalog>(Address.NonogramTutorialEffectCatalog)!;
        _fx = new(_root, puzzle.BoardView.HintsRoot, catalog, puzzle.Ctx.BoardModel);
    }

    public void Dispose() => _stage.Dispose();

    [Theory]
    [InlineData(Axis.X, false, 90, 150)]
    [InlineData(Axis.X, true, 410, 150)]
    [InlineData(Axis.Y, true, 150, 90)]
    [InlineData(Axis.Y, false, 150, 410)]
    public void A_frame_grows_from_one_end_until_it_holds_its_block(Axis axis, bool reverse, float startX, float startY)
    {
        _fx.PlayBlockHighlight(new(axis, 1), new(1, 4), reverse, colorIndex: 0, token: null);
        RectNode frame = _root.Parent!.FindDeep("TutorialBlockHighlight")!.SceneObject.Rect!;
        AssertNear(new(startX, startY), OnBoard(frame, frame.LocalRect.Center));

        _stage.Pass(seconds: 1);

        AssertNear(axis == Axis.X ? new(250, 150) : new(150, 250), OnBoard(frame, frame.LocalRect.Center));
        AssertNear(new(320, 120), frame.SizeDelta);
    }

    [Fact]
    public void The_hand_drags_again_and_again()
    {
        _fx.PlayTouchGuide(new(0, 1), new(4, 1), token: null);
        Node hand = _root.FindDeep("TutorialTouchGuide")!;

        foreach (var (seconds, x) in new[] { (0.5, 50), (2.6, 450), (0.55, 50), (2.5, 450) })
        {
            _stage.Pass(seconds);
            AssertNear(new(x, 150), hand.LocalPosition.XY());
        }
    }

    [Fact]
    public void A_token_stops_only_its_first_effect()
    {
        const Cmd.NonogramFxToken token = (Cmd.NonogramFxToken)1;
        _fx.PlayCellHighlight(new(0, 0), token: null);
        _fx.PlayCellHighlight(new(1, 0), token);
        _fx.PlayCellHighlight(new(2, 0), token);

        _fx.Stop(token);
        _stage.Step();

        Assert.Equal([50, 250], _root.Parent!.FindDeep("CellHighlights")!.Select(cell => cell.LocalPosition.X));
    }

    [Fact]
    public void The_board_does_not_flash_between_two_lanes()
    {
        Vector2 place = _stage.Get<Cameras>().UI.WorldToScreen(_root.ToWorld(new(220, 320, 0)));
        int bright = Red();
        _fx.PlayLaneHighlight(new(Axis.X, 1), token: null);
        _stage.Pass(seconds: 0.5);
        int dim = Red();
        Assert.True(dim < bright - 20);

        _fx.StopAll();
        _fx.PlayLaneHighlight(new(Axis.X, 0), token: null);

        for (int frame = 0; frame < 20; frame++)
        {
            _stage.Step();
            Assert.InRange(Red(), dim - 4, dim + 4);
        }

        int Red() => _stage.Look()[(int)place.X, (int)place.Y].R;
    }

    static void AssertNear(Vector2 expected, Vector2 actual) =>
        Assert.True(Vector2.Distance(expected, actual) < 1, $"It is {actual}.");

    Vector2 OnBoard(Node node, Vector2 point) => _root.ToLocal(node.ToWorld(new(point, 0))).XY();
}
