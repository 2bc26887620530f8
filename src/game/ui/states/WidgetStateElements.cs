namespace Lanternloft.UI;

// What a state sets on one widget.

public sealed class StateElement_Graphic_Color : StateElement<UIGraphic, Color>
{
    protected override void Show(UIGraphic target, Color color) => target.color = color;
}

public sealed class StateElement_Graphic_Material : StateElement<UIGraphic, GraphicMaterialKind>
{
    protected override void Show(UIGraphic target, GraphicMaterialKind value) => target.material = value;
}

public sealed class StateElement_Image_Sprite : StateElement<UIImageBase, Sprite?>
{
    protected override void Show(UIImageBase target, Sprite? sprite) => target.Sprite = sprite;
}

public sealed class StateElement_Icon_ScaleFactor : StateElement<UIIcon, float>
{
    protected override void Show(UIIcon target, float value) => target.ScaleFactor = value;
}

public sealed class StateElement_Gradation : StateElement<UIGradationRect, ColorGradient>
{
    protected override void Show(UIGradationRect target, ColorGradient gradient) => target.Gradient = gradient;
}

public sealed class StateElement_Shadow_Color : StateElement<UIDropShadow, Color>
{
    protected override void Show(UIDropShadow target, Color value) => target.effectColor = value;
}

public sealed class StateElement_ArrowGraphic_Look : StateElement<UIArrowGraphic, ArrowLook>
{
    protected override void Show(UIArrowGraphic target, ArrowLook look) => target.Look = look;
}

public sealed class StateElement_ButtonGraphic_ColorSet : StateElement<UIButtonGraphic, ButtonColorSet>
{
    protected override void Show(UIButtonGraphic target, ButtonColorSet colors) => target.ColorSet = colors;
}

public sealed class StateElement_UIRibbon_ColorSet : StateElement<UIRibbon, RibbonColorSetSO>
{
    protected override void Show(UIRibbon target, RibbonColorSetSO colors) => target.OverrideColors(colors);
}

public sealed class StateElement_Clickable_Interactable : StateElement_Mask
{
    [TemplateField] Clickable _target = null!;

    public override void SetState(int state) => _target.SetInteractable(GetMaskBit(state));
}
