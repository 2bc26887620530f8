using Lanternloft.Content;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>The game's name, in the colours of a look. It makes its entrance whenever it is enabled.</summary>
public sealed class TitleLogo : Component
{
    public const float ExitTime = 0.8f;

    const float ExitScale = 1.1f, TuckedScale = 0.64f, TuckedY = -228;

    [TemplateField] CanvasGroup _group = null!;
    [TemplateField] UIPaletteMaterialModifier _logo = null!;
    [TemplateField] UIGraphic _shadow = null!;

    /// <summary>The rectangle that the drawing fills.</summary>
    [TemplateField] public RectNode Art { get; private set; } = null!;

    public void Dress(TowerSkinRoofSet roofSet)
    {
        _logo.Row = UIPaletteRows.TitleLogo(roofSet.Key);
        _shadow.color = roofSet.TitleShadowColor;
    }

    /// <summary>Makes it small and hangs it from the upper edge, to leave room for a house below.</summary>
    public void Tuck()
    {
        Rect!.SetAnchorYBoth(1);
        Rect!.SetAnchoredPosY(TuckedY);
        Node.SetScaleXY1(TuckedScale);
    }

    public void PlayExit()
    {
        Node.TweenScale(Node.LocalScale.X * ExitScale, ExitTime);
        _group.TweenFade(0, ExitTime);
    }
}
