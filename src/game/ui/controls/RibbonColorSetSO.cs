namespace Lanternloft.UI;

/// <summary>The colours of one style of ribbon, as they are authored.</summary>
public sealed class RibbonColorSetSO : DataAsset
{
    [TemplateField] public Color Center = Color.White;
    [TemplateField] public Color Wing = Color.White;
    [TemplateField] public Color Shade = Color.White;
    [TemplateField] public Color Text = Color.White;

    public RibbonColorSet Colors => new(Center, Wing, Shade, Text);
}

/// <param name="Wing">The two tails, and the lip of the band.</param>
/// <param name="Shade">The folds between band and tails.</param>
public readonly record struct RibbonColorSet(Color Center, Color Wing, Color Shade, Color Text);
