namespace Lanternloft.UI;

public sealed class StateElement_Gradation : StateElement<UIGradationRect, ColorGradient>
{
    protected override void Show(UIGradationRect target, ColorGradient gradient) => target.Gradient = gradient;
}
