namespace Lanternloft.Foundation;

public sealed class StateElement_Renderer_Color : StateElement<ElementRenderer, Color>
{
    protected override void Show(ElementRenderer target, Color color) => target.Color = color;
}
