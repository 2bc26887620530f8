using Lanternloft.GameRules;
using Lanternloft.Nonogram;
using Lanternloft.Tests.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Tests.Nonogram;

/// <summary>A board without controls, and a record of what its listeners hear.</summary>
sealed class BoardStage : UIStage, IBoardPlayListener, IBoardPointListener
{
    public BoardStage(LevelData level, NonogramOptions options = default)
    {
        Game = level.Play(options);
        Board = Show<NonogramBoard>("NonogramBoard");
        Board.Apply(Colors);
        Board.Initialize(Game);
        Board.EnableZoom(Root.Input.Touch, pinches: true);
        Board.ClueHold.Hear(Root.Input.Touch);
        Board.View.TouchEventInvoker.EngagePoints(level.Size, this, Root.Input.Touch);
        BoardPlay = new(Game, Board, this);
        Step(2);
    }

    public ColorChipset Colors { get; } = Chipset("SkyDay");
    public GameModel Game { get; }
    public NonogramBoard Board { get; }
    public BoardPlay BoardPlay { get; }
    public List<string> Heard { get; } = [];

    public BoardFill Fill => Board.View.BoardFill;

    public static ColorChipset Chipset(string skin) => B.LoadSync<ColorChipset>(AddressUtils.Of($"ColorChipset_{skin}"))!;

    /// <summary>The screen point of a cell's middle, or of a place beside it.</summary>
    public Vector2 At(float x, float y) => CanvasUtils.ResolveCamera(Board)
        .WorldToScreen(Board.View.Node.ToWorld(new Vector3(x + 0.5f, y + 0.5f, 0) * Coord.CellSize));

    public (FillState Glyph, Color32 Color) Shown(Coord cell) =>
        (Fill.GlyphOf(cell.Idx(Game.LevelData.Size)), Fill.GetColors()[cell.Idx(Game.LevelData.Size)]);

    public void Draw(FillState mode, Coord from, int length = 1, StrokeGesture gesture = StrokeGesture.Traced) =>
        BoardPlay.Stroke(mode, new(from, LaneDirection.Right, length), gesture);

    public void OnPoint(Coord cell) => Heard.Add($"point{cell}");

    public void OnLane(Lane lane) => Heard.Add($"tap{lane}");

    public void OnHold(Coord? cell, bool presses) { }

    public void OnFilled(Coord coord, FillState state) => Heard.Add($"{state}{coord}");

    public void OnLaneCompleted(Lane lane) => Heard.Add($"lane{lane}");

    public void EndStroke() { }

    public void OnMistake(Coord coord, FillState strokeMode) => Heard.Add($"mistake{coord}");

    public void OnStroked(Stroke stroke, byte ticks, bool tickCovered) =>
        Heard.Add($"ticks{ticks}{(tickCovered ? "covered" : "")}");
}
