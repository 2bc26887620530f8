namespace Lanternloft.UI;

public sealed class StateElement_UIRibbon_ColorSet : StateElement<UIRibbon, RibbonColorSetSO>
{
    protected override void Show(UIRibbon target, RibbonColorSetSO colors) => target.OverrideColors(colors);
}
