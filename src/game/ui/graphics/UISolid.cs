namespace Lanternloft.UI;

/// <summary>A rectangle of one colour.</summary>
public sealed class UISolid : UIGraphic
{
    protected override void OnPopulateMesh(Color color, MeshBuilder builder) => builder.AddQuad(Area, color);
}
