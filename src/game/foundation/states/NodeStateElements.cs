namespace Lanternloft.Foundation;

// Where a state puts something, how large, and in which colour.

/// <summary>Sets one measure of a rectangle, and keeps the others.</summary>
public abstract class StateElement_Rect_Base : StateElement<RectNode, float>
{
    public abstract float GetDimension(RectNode target);

    public abstract void SetDimension(RectNode target, float value);

    protected sealed override void Show(RectNode target, float value) => SetDimension(target, value);
}

public sealed class StateElement_Rect_AnchoredPosX : StateElement_Rect_Base
{
    public override float GetDimension(RectNode target) => target.AnchoredPosition.X;

    public override void SetDimension(RectNode target, float value) => target.SetAnchoredPosX(value);
}

public sealed class StateElement_Rect_AnchoredPosY : StateElement_Rect_Base
{
    public override float GetDimension(RectNode target) => target.AnchoredPosition.Y;

    public override void SetDimension(RectNode target, float value) => target.SetAnchoredPosY(value);
}

public sealed class StateElement_Rect_SizeDeltaX : StateElement_Rect_Base
{
    public override float GetDimension(RectNode target) => target.SizeDelta.X;

    public override void SetDimension(RectNode target, float value) => target.SetSizeDeltaX(value);
}

public sealed class StateElement_Rect_SizeDeltaY : StateElement_Rect_Base
{
    public override float GetDimension(RectNode target) => target.SizeDelta.Y;

    public override void SetDimension(RectNode target, float value) => target.SetSizeDeltaY(value);
}

public sealed class StateElement_Transform_Scale : StateElement<Node, Vector2>
{
    protected override void Show(Node target, Vector2 scale) => target.SetScaleXY1(scale);
}

public sealed class StateElement_Renderer_Color : StateElement<ElementRenderer, Color>
{
    protected override void Show(ElementRenderer target, Color color) => target.Color = color;
}
