namespace Lanternloft.UI;

public sealed class StateElement_ButtonGraphic_ColorSet : StateElement<UIButtonGraphic, ButtonColorSet>
{
    protected override void Show(UIButtonGraphic target, ButtonColorSet colors) => target.ColorSet = colors;
}
