namespace Lanternloft.UI;

public sealed class StateElement_Clickable_Interactable : StateElement_Mask
{
    [TemplateField] Clickable _target = null!;

    public override void SetState(int state) => _target.SetInteractable(GetMaskBit(state));
}
