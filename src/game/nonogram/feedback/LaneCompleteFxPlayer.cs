using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>The tiles that run both ways along a finished lane, from the cell that finished it, and then fade. One mesh.</summary>
public sealed class LaneCompleteFxPlayer : UIGraphic
{
    const float StepSeconds = 1 / 60f, TileFadeSeconds = 0.15f, RestSeconds = 0.3f, FadeSeconds = 0.4f;
    const float TileInset = 5, TileRadius = 16;

    // The player paints on while it plays, and must still see the marks below.
    const float Opacity = 0.62f;

    LevelData _level = null!;
    Color _positive, _negative;
    Lane _lane;
    int _origin;
    float _age;

    float SpreadSeconds => (Math.Max(_origin, _level.Size - 1 - _origin) + 1) * StepSeconds;

    /// <param name="root">In board units, with its origin at the lower left corner. Spent effects wait there to be used again.</param>
    public static void Play(Node root, LevelData level, ColorChipset colors, Coord startingCoord, Axis axis)
    {
        LaneCompleteFxPlayer fx = FindSpent(root) ?? Create(root);
        fx._lane = axis == Axis.X ? Lane.H(startingCoord.Y) : Lane.V(startingCoord.X);
        (fx._level, fx._origin, fx._age) = (level, fx._lane.PositionOf(startingCoord), 0);
        (fx._positive, fx._negative) = (colors.Board_LaneCompleteEffect_Positive, colors.Board_LaneCompleteEffect_Negative);
        fx.SceneObject.SetActive(true);
    }

    protected override void OnUpdate()
    {
        _age += Clocks.Step;
        if (_age >= SpreadSeconds + RestSeconds + FadeSeconds) SceneObject.SetActive(false);
        else SetVerticesDirty();
    }

    protected override void OnPopulateMesh(Color color, MeshBuilder builder)
    {
        float left = Opacity * (1 - Progress(_age - SpreadSeconds - RestSeconds, FadeSeconds));
        for (int position = 0; position < _level.Size; position++)
        {
            float shown = Progress(_age - Math.Abs(position - _origin) * StepSeconds, TileFadeSeconds) * left;
            Coord cell = _lane.GetCoord(position);
            Color chip = _level[cell].IsO() ? _positive : _negative;

            var tile = new RectF(cell.X * Coord.CellSize, cell.Y * Coord.CellSize, Coord.CellSize, Coord.CellSize);
            if (shown > 0) builder.AddRoundedRect(tile.Inset(new Vector4(TileInset)), TileRadius, chip with { A = chip.A * shown });
        }
    }

    static float Progress(float age, float seconds) => EaseManager.EvaluateEquation(Ease.OutQuad, Math.Clamp(age / seconds, 0, 1));

    static LaneCompleteFxPlayer? FindSpent(Node root)
    {
        for (int i = 0; i < root.ChildCount; i++)
            if (root[i].SceneObject is { ActiveSelf: false } child && child.Get<LaneCompleteFxPlayer>() is { } spent) return spent;
        return null;
    }

    static LaneCompleteFxPlayer Create(Node root)
    {
        var host = new SceneObject("LaneCompleteFx", root, rect: true, active: false) { Layer = root.SceneObject.Layer };
        RectNode rect = host.Rect!;
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = rect.AnchoredPosition = Vector2.Zero;
        rect.SizeDelta = new Vector2(LevelData.MaxSize * Coord.CellSize);
        rect.SetFirst();
        return host.Add<LaneCompleteFxPlayer>();
    }
}
