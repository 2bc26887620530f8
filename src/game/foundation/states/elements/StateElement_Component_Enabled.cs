namespace Lanternloft.Foundation;

/// <summary>A component is enabled in every state but 0; inverted, in state 0 alone.</summary>
public sealed class StateElement_Component_Enabled : StateElement
{
    [TemplateField] Component _component = null!;
    [TemplateField] bool _invert;

    public override void SetState(int state) => _component.Enabled = (state != 0) ^ _invert;
}
