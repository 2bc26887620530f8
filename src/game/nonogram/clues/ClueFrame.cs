using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>A line around a strip. It is open towards the board, since that side lies under the board's rim.</summary>
public sealed class ClueFrame : UIGraphic
{
    const float WidthPerLane = 0.08f;
    const float LeastWidth = 4, MostWidth = 8;

    static readonly StrokePath _path = new();

    (float Radius, float Width, bool Horizontal) _shape;

    public void Shape(float radius, float pitch, bool horizontal) =>
        SetShape(ref _shape, (radius, Math.Clamp(pitch * WidthPerLane, LeastWidth, MostWidth), horizontal));

    protected override void OnPopulateMesh(Color color, MeshBuilder builder)
    {
        var (radius, width, horizontal) = _shape;
        if (width <= 0) return;

        RectF area = Area.Inset(horizontal ? new Vector4(0, 0, width / 2, 0) : new Vector4(0, width / 2, 0, 0));
        _path.Reach = (builder.Feather + width) / 2;
        _path.SetRect(area, horizontal ? new(radius, 0, 0, radius) : new(radius, radius, 0, 0), builder.Feather / 4);
        StrokeMeshGen.Populate(_path, new() { Width = width, Color = color, Feather = builder.Feather }, builder);
    }
}
