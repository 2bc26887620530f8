namespace Lanternloft.UI;

public sealed class StateElement_Graphic_Color : StateElement<UIGraphic, Color>
{
    protected override void Show(UIGraphic target, Color color) => target.color = color;
}
