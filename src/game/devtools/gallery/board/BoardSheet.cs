using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.Nonogram;
using Lanternloft.UI;

namespace Lanternloft.Devtools;

/// <summary>A board of some size without a play screen around it, its upper part already solved.</summary>
public sealed class BoardSheet : Component, IBoardPlayListener
{
    const int Picture = 7;

    [TemplateField] NonogramPlayfield _playfield = null!;
    [TemplateField] int _size = 10;
    [TemplateField] float _zoom = 1;
    [TemplateField] bool _solvableLines;

    // Negative for none.
    [TemplateField] Vector2 _cursor = new(-1);
    [TemplateField] int _heldRow = -1;

    [TemplateField] public ColorChipset Colors { get; private set; } = null!;

    public GameModel GameModel { get; private set; } = null!;
    public PlayInput Input { get; private set; } = null!;
    public BoardPlay Play { get; private set; } = null!;

    public NonogramBoard Board => _playfield.Board;

    public void OnFilled(Coord coord, FillState state) { }

    public void OnLaneCompleted(Lane lane) { }

    public void OnMistake(Coord coord, FillState strokeMode) { }

    public void OnStroked(Stroke stroke, byte ticks, bool tickCovered) { }

    protected override void OnStart()
    {
        var options = new NonogramOptions { AutoLineX = true, SolvableLines = _solvableLines, Markers = true, PinchZoom = true };
        GameModel = CreateGame(options);
        Input = new(options, locks: default, NonogramControlType.Touch);
        Play = new(GameModel, Board, this);

        _playfield.ApplyControlLayout(NonogramControlType.Touch);
        Board.Apply(Colors);
        Board.Initialize(GameModel);
        Board.Follow(Input);
        Board.ClueHold.Held += ShowLaneGuide;
        if (SceneObject.GetUp<UIInput>()?.Touch is { } touch)
        {
            Board.EnableZoom(touch, Input.PinchZoom);
            Board.ClueHold.Hear(touch);
        }
        Pose();
    }

    GameModel CreateGame(NonogramOptions options)
    {
        PictureSet set = _size switch { 5 => PictureSet.Easy, 10 => PictureSet.Normal, 15 => PictureSet.Hard, _ => PictureSet.Venue };
        NonogramLevel level = set.LevelAt(Picture);
        LevelData data = NonogramLevelLoader.CreateLevelData(level, set.IsEasy);

        var board = new BoardModel(data);
        foreach (CellIndex cell in CellIndexUtils.RangeSquare(_size))
        {
            Coord at = cell.Coord(_size);
            if (at.Y > 0.55f * _size + 0.2f * at.X) board[cell] = data[cell].IsO() ? FillState.O : FillState.X;
        }
        if (board[new Coord(2, 1)].IsBlank()) board[new Coord(2, 1).Idx(_size)] = FillState.Marker;
        return new(level.AsStandard(), data, board, options, locks: default);
    }

    void Pose()
    {
        Board.Zoom?.Set(_zoom, new Vector2(-0.1f, -0.85f) * Board.Rect!.SizeDelta);
        if (_cursor.X >= 0) Input.CrossCursor.Value = new(new Coord((int)_cursor.X, (int)_cursor.Y), Painting: false);
        if (_heldRow < 0) return;

        ShowLaneGuide(Lane.H(_heldRow));
        Input.TouchDrag.Value = new(new Stroke((6, 0), LaneDirection.Up, 4), Held: null, FillState.O);
    }

    void ShowLaneGuide(Lane? lane) => Board.ShowLaneGuide(lane, GameModel.LevelData.Blocks, Colors);
}
