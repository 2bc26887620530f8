namespace Lanternloft.Foundation;

public sealed class StateElement_Component_EnableMask : StateElement_Mask
{
    [TemplateField] Component _component = null!;

    public override void SetState(int state) => _component.Enabled = GetMaskBit(state);
}
