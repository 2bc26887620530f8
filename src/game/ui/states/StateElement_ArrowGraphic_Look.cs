namespace Lanternloft.UI;

public sealed class StateElement_ArrowGraphic_Look : StateElement<UIArrowGraphic, ArrowLook>
{
    protected override void Show(UIArrowGraphic target, ArrowLook look) => target.Look = look;
}
