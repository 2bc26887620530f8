namespace Lanternloft.UI;

public sealed class StateElement_Icon_ScaleFactor : StateElement<UIIcon, float>
{
    protected override void Show(UIIcon target, float value) => target.ScaleFactor = value;
}
