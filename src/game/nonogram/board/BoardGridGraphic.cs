using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>
/// The thin lines between cells, or the bold ones between blocks of five. They lie on whole pixels, or equal lines would look
/// unequal in a small window; so they are built again whenever the board moves.
/// </summary>
public sealed class BoardGridGraphic : UIGraphic
{
    const int BlockSize = 5;

    [TemplateField] bool _bold;

    int _levelSize;
    float _thickness;
    (Matrix4x4 Place, float Pixels) _builtFor;

    /// <param name="thickness">Half the width of a line.</param>
    public void Initialize(int levelSize, float thickness)
    {
        (_levelSize, _thickness) = (levelSize, thickness);
        SetVerticesDirty();
    }

    protected override void OnPopulateMesh(Color color, MeshBuilder builder)
    {
        _builtFor = (Node.LocalToWorld, pixelsPerUnit);
        float pixels = CanvasUtils.PixelsPerUnit(this, Node);
        if (pixels <= 0) return;

        // A bold line stays bolder than a thin one, however small the board.
        float width = MathF.Max(_bold ? 2 : 1, MathF.Round(2 * _thickness * pixels)) / pixels;
        float length = _levelSize * Coord.CellSize;
        for (int line = 1; line < _levelSize; line++)
        {
            if (line % BlockSize == 0 != _bold) continue;

            Vector2 crossing = SnapToPixels(new Vector2(line * Coord.CellSize - width / 2));
            builder.AddQuad(new(crossing.X, 0, width, length), color);
            builder.AddQuad(new(0, crossing.Y, length, width), color);
        }
    }

    protected override void OnLateUpdate()
    {
        if (Renderer.Alpha > 0 && _builtFor != (Node.LocalToWorld, pixelsPerUnit)) SetVerticesDirty();
    }
}
