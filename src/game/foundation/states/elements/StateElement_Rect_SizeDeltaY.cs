namespace Lanternloft.Foundation;

public sealed class StateElement_Rect_SizeDeltaY : StateElement_Rect_Base
{
    public override float GetDimension(RectNode target) => target.SizeDelta.Y;

    public override void SetDimension(RectNode target, float value) => target.SetSizeDeltaY(value);
}
