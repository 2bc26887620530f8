namespace Lanternloft.UI;

public sealed class StateElement_Image_Sprite : StateElement<UIImageBase, Sprite?>
{
    protected override void Show(UIImageBase target, Sprite? sprite) => target.Sprite = sprite;
}
