namespace Lanternloft.UI;

/// <summary>A whole texture, stretched over the rectangle.</summary>
public sealed class UITextureImage : UITextureImageBase
{
    protected override void OnPopulateMesh(Texture texture, RectF rect, Color color, MeshBuilder builder) =>
        builder.AddQuad(rect, color, RectF.Unit);
}
