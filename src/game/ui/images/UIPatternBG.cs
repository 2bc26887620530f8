namespace Lanternloft.UI;

/// <summary>A ground of one colour with a pattern over it.</summary>
public sealed class UIPatternBG : Component
{
    [TemplateField] UIGraphic _base = null!;
    [TemplateField] UITexturePattern _pattern = null!;

    public void FillContent(PatternBGDef def) =>
        (_base.color, _pattern.color, _pattern.Texture) = (def.BaseColor, def.PatternColor, def.PatternTexture);
}
