namespace Lanternloft.Foundation;

public sealed class StateElement_Rect_AnchoredPosY : StateElement_Rect_Base
{
    public override float GetDimension(RectNode target) => target.AnchoredPosition.Y;

    public override void SetDimension(RectNode target, float value) => target.SetAnchoredPosY(value);
}
