namespace Lanternloft.Foundation;

/// <summary>A component is enabled in one state; inverted, in all others.</summary>
public sealed class StateElement_Component_EnableAt : StateElement
{
    [TemplateField] Component _component = null!;
    [TemplateField] int _state;
    [TemplateField] bool _invert;

    public override void SetState(int state) => _component.Enabled = (state == _state) ^ _invert;
}
