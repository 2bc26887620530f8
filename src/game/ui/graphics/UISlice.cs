namespace Lanternloft.UI;

/// <summary>A sprite whose borders keep their size while its middle stretches.</summary>
public sealed class UISlice : UIImageBase
{
    protected override void OnPopulateMesh(Sprite sprite, Color color, MeshBuilder builder) =>
        builder.AddNineSlice(sprite, Area, (canvas?.ReferencePixelsPerUnit ?? 100) / sprite.PixelsPerUnit, color);
}
