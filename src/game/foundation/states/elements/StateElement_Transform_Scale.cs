namespace Lanternloft.Foundation;

public sealed class StateElement_Transform_Scale : StateElement<Node, Vector2>
{
    protected override void Show(Node target, Vector2 scale) => target.SetScaleXY1(scale);
}
