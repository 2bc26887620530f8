namespace Lanternloft.Text;

public sealed class StateElement_LText_Mask : StateElement<LText, TextMaskKind>
{
    protected override void Show(LText target, TextMaskKind mask) => target.Mask = mask;
}

public sealed class StateElement_Text_TextKey : StateElement<LText, TextKey>
{
    protected override void Show(LText target, TextKey key) => target.SetText(key);
}
