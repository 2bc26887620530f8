namespace Lanternloft.UI;

public sealed class StateElement_Shadow_Color : StateElement<UIDropShadow, Color>
{
    protected override void Show(UIDropShadow target, Color value) => target.effectColor = value;
}
