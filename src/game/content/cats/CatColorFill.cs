using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Content;

/// <summary>Paints graphics in the colours of a cat.</summary>
public sealed class CatColorFill : Component
{
    [TemplateField] public ColorLink[] ColorLinks = [];

    /// <summary>A ribbon is one graphic that takes all three ribbon colours.</summary>
    [TemplateField] UIRibbon? _ribbon;

    public static void Paint(UIRibbon ribbon, in CatColorScheme scheme) => ribbon.OverrideColors(ribbon.ResolveColors() with
    {
        Center = scheme.RibbonFront.F32(),
        Wing = scheme.RibbonBack.F32(),
        Shade = scheme.RibbonShade.F32(),
    });

    public void Fill(CatType cat) => Fill(Tables.CatColorScheme[cat]);

    public void Fill(in CatColorScheme scheme)
    {
        foreach (ColorLink link in ColorLinks) link.Graphic.color = scheme[link.ColorKey].F32();
        if (_ribbon is not null) Paint(_ribbon, scheme);
    }

    public sealed class ColorLink
    {
        [TemplateField] public CatColorKey ColorKey;
        [TemplateField] public UIGraphic Graphic = null!;
    }
}
