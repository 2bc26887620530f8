namespace Lanternloft.UI;

/// <summary>A rectangle of one colour. Its edges are hard, so it meets its neighbours without a seam.</summary>
public sealed class UISolid : UIShape
{
    protected override void AddShape(Color color, MeshBuilder builder) => builder.AddQuad(Area, color);
}
