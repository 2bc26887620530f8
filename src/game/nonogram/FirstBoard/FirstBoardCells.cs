using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>The player's marks. A new one grows into its cell, and a mistake shows there for a moment.</summary>
sealed class FirstBoardCells : UIGraphic
{
    const float GrowSeconds = 0.12f;
    const float SecondsPerCellOfRipple = 0.025f;
    const float MistakeSeconds = 0.6f;

    // All of one atlas, since a graphic has one texture.
    [TemplateField] Sprite _filled = null!, _cross = null!, _marker = null!;
    [TemplateField] Color _crossColor, _markerColor, _mistakeColor;

    readonly double[] _markedAt = new double[LevelData.MaxSize * LevelData.MaxSize];

    GameModel? _model;
    FirstBoardLayout _layout;
    (Coord Cell, double At) _mistake;
    double _stillAt;

    public override Texture mainTexture => _filled.Texture;

    public void Show(GameModel model, FirstBoardLayout layout)
    {
        (_model, _layout) = (model, layout);
        Array.Fill(_markedAt, double.NegativeInfinity);
        _mistake = (default, double.NegativeInfinity);
        SetVerticesDirty();
    }

    /// <summary>Lets a cell's new mark grow, and the crosses that it brought ripple away from it.</summary>
    public void ShowMarked(StrokeStep step, List<CellIndex>? crossedOut)
    {
        _markedAt[step.Cell] = Clocks.Now;
        MoveUntil(Clocks.Now + GrowSeconds);
        if (crossedOut is null) return;

        foreach (CellIndex cell in crossedOut)
        {
            _markedAt[cell] = Clocks.Now + (cell.Coord(_model!.LevelData.Size) - step.Coord).VF.Length() * SecondsPerCellOfRipple;
            MoveUntil(_markedAt[cell] + GrowSeconds);
        }
    }

    public void ShowMistake(Coord cell)
    {
        _mistake = (cell, Clocks.Now);
        MoveUntil(Clocks.Now + MistakeSeconds);
    }

    protected override void OnLateUpdate()
    {
        // One frame longer than the movement, to draw where it ends.
        if (Clocks.Now - Clocks.Step <= _stillAt) SetVerticesDirty();
    }

    protected override void OnPopulateMesh(Color color, MeshBuilder builder)
    {
        if (_model is null) return;

        int size = _model.LevelData.Size;
        foreach (CellIndex cell in CellIndexUtils.RangeSquare(size))
        {
            float grown = (float)Math.Min(1, (Clocks.Now - _markedAt[cell]) / GrowSeconds);
            if (_model.BoardModel[cell] == FillState.Blank || grown < 0) continue;

            var (sprite, tint, share) = _model.BoardModel[cell] switch
            {
                FillState.O => (_filled, color, 1f),
                FillState.X => (_cross, _crossColor, 0.72f),
                _ => (_marker, _markerColor, 0.72f),
            };
            builder.AddSprite(sprite, Scaled(_layout.CellArea(cell.Coord(size)), share * float.Lerp(0.8f, 1, grown)), tint);
        }
        AddMistake(builder);
    }

    void AddMistake(MeshBuilder builder)
    {
        float left = (float)(1 - (Clocks.Now - _mistake.At) / MistakeSeconds);
        if (left <= 0) return;

        RectF area = _layout.CellArea(_mistake.Cell);
        float shake = MathF.Sin(left * 8 * MathF.PI) * left * left * 0.1f * area.Width;
        Color fading = _mistakeColor with { A = MathF.Min(1, 3 * left) };
        builder.AddSprite(_cross, Scaled(area with { X = area.X + shake }, 1.1f), fading);
    }

    void MoveUntil(double time) => _stillAt = Math.Max(_stillAt, time);

    static RectF Scaled(RectF area, float scale) => RectF.Around(area.Center, area.Size * scale);
}
