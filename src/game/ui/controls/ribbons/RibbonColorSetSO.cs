using Lanternloft.Text;

namespace Lanternloft.UI;

/// <summary>The colours of one style of ribbon, as they are authored.</summary>
public sealed class RibbonColorSetSO : DataAsset
{
    [TemplateField] public Color Center = Color.White;
    [TemplateField] public Color Wing = Color.White;
    [TemplateField] public Color Shade = Color.White;
    [TemplateField] public Color Shadow = Color.FromRgb(0x6B432C) with { A = 0.16f };
    [TemplateField] public Color Text = Color.White;
    [TemplateField] public TextSwatchId TextSwatch;

    public Color TextColor => TextSwatchColor.Of(TextSwatch, Text);

    public RibbonColorSet Colors => new(Center, Wing, Shade, Shadow);
}

/// <param name="Wing">The two tails, and the lip of the band.</param>
/// <param name="Shade">The folds between band and tails.</param>
public readonly record struct RibbonColorSet(Color32 Center, Color32 Wing, Color32 Shade, Color32 Shadow);
