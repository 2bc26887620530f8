using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>
/// What lies below cells and numbers: the clue strips, the board with its grid, and the ring under the pointer.
/// </summary>
sealed class FirstBoardPaper : UIGraphic
{
    const float Frame = 10;
    const int CellsPerBoldLine = 5;

    [TemplateField] Color _frame, _shadow, _line, _boldLine, _strip, _doneStrip, _pointedStrip, _ring;

    GameModel? _model;
    FirstBoardLayout _layout;
    Coord? _pointed;

    public Coord? Pointed
    {
        set => SetShape(ref _pointed, value);
    }

    public void Show(GameModel model, FirstBoardLayout layout)
    {
        (_model, _layout) = (model, layout);
        SetVerticesDirty();
    }

    protected override void OnPopulateMesh(Color color, MeshBuilder builder)
    {
        if (_model is null) return;

        int size = _model.LevelData.Size;
        foreach (Lane lane in new LevelLanes(size)) AddStrip(builder, lane, _model.CompletedLanes.IsCompleted(lane));

        RectF framed = _layout.Board.Inset(-Frame);
        builder.AddRoundedRect(framed with { Y = framed.Y - 12 }, radius: 24, _shadow);
        builder.AddRoundedRect(framed, radius: 24, _frame);
        builder.AddRoundedRect(_layout.Board, radius: 14, color);

        // Whole pixels, or equal lines would look unequal in a small window.
        float thin = MathF.Max(1, MathF.Round(3 * pixelsPerUnit)), bold = MathF.Ceiling(5 * pixelsPerUnit);
        for (int line = 1; line < size; line++) AddLines(builder, line, thin, _line);
        for (int line = CellsPerBoldLine; line < size; line += CellsPerBoldLine) AddLines(builder, line, bold, _boldLine);

        if (_pointed is not { } cell) return;
        float side = _layout.CellSide;
        builder.AddRoundedRect(_layout.CellArea(cell).Inset(-0.02f * side), 0.23f * side, _ring);
        builder.AddRoundedRect(_layout.CellArea(cell).Inset(0.07f * side), 0.15f * side, _pointedStrip);
    }

    void AddStrip(MeshBuilder builder, Lane lane, bool isDone)
    {
        bool isPointed = _pointed?.ToLanePair() is var (row, column) && (lane == row || lane == column);
        float gap = MathF.Min(3, 0.04f * _layout.CellSide), radius = MathF.Min(20, 0.26f * _layout.CellSide);

        // The end that meets the board is tucked under it.
        Vector4 inset = lane.IsX ? new(0, gap, -radius, gap) : new(gap, -radius, gap, 0);
        Color color = isDone ? _doneStrip : isPointed ? _pointedStrip : _strip;
        builder.AddRoundedRect(_layout.Strip(lane).Inset(inset), radius, color);
    }

    void AddLines(MeshBuilder builder, int line, float pixels, Color color)
    {
        float width = pixels / pixelsPerUnit;
        RectF board = _layout.Board;
        Vector2 crossing = SnapToPixels(_layout.CellArea((line, line)).Min - new Vector2(width / 2));
        builder.AddQuad(board with { X = crossing.X, Width = width }, color);
        builder.AddQuad(board with { Y = crossing.Y, Height = width }, color);
    }
}
