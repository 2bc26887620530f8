namespace Lanternloft.Content;

/// <summary>The states are the keys of the target's family.</summary>
public sealed class StateElement_UIPaletteMaterialModifier_Key : StateElement
{
    [TemplateField] UIPaletteMaterialModifier _target = null!;

    public override void SetState(int state) => _target.Row = UIPaletteRows.KeyRows(_target.Family)[state];
}
