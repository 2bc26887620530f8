namespace Lanternloft.Foundation;

/// <summary>Sets one measure of a rectangle, and keeps the others.</summary>
public abstract class StateElement_Rect_Base : StateElement<RectNode, float>
{
    public abstract float GetDimension(RectNode target);

    public abstract void SetDimension(RectNode target, float value);

    protected sealed override void Show(RectNode target, float value) => SetDimension(target, value);
}
