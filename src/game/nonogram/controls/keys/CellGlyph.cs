using Lanternloft.UI;

namespace Lanternloft.Nonogram;

/// <summary>A filled cell as an icon. Its band of shade and its dot of light follow from its colour.</summary>
public sealed class CellGlyph : UIGraphic
{
    const float Darker = 0.2f, Lighter = 0.34f;

    // In shares of the side.
    const float Radius = 0.2f, Band = 0.094f, DotInset = 0.2f, DotRadius = 0.065f;

    protected override void OnPopulateMesh(Color color, MeshBuilder builder)
    {
        float side = Area.Width;
        builder.AddLipped(Area, side * Radius, side * Band, color, Color.Lerp(color, Color.Black, Darker));

        var dot = new Vector2(Area.X + side * DotInset, Area.YMax - side * DotInset);
        builder.AddCircle(dot, side * DotRadius, Color.Lerp(color, Color.White, Lighter));
    }
}
