namespace Lanternloft.Foundation;

public sealed class StateElement_Rect_AnchoredPosX : StateElement_Rect_Base
{
    public override float GetDimension(RectNode target) => target.AnchoredPosition.X;

    public override void SetDimension(RectNode target, float value) => target.SetAnchoredPosX(value);
}
