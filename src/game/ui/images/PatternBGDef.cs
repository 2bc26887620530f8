namespace Lanternloft.UI;

/// <summary>The colours and the tile of a patterned background.</summary>
public sealed class PatternBGDef : DataAsset
{
    [TemplateField] public Color32 BaseColor;
    [TemplateField] public Color32 PatternColor;
    [TemplateField] public Texture? PatternTexture;
}
