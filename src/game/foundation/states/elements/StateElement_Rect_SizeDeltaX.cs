namespace Lanternloft.Foundation;

public sealed class StateElement_Rect_SizeDeltaX : StateElement_Rect_Base
{
    public override float GetDimension(RectNode target) => target.SizeDelta.X;

    public override void SetDimension(RectNode target, float value) => target.SetSizeDeltaX(value);
}
