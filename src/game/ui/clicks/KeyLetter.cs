using Lanternloft.Text;

namespace Lanternloft.UI;

/// <summary>Names a key as the player's keyboard does: where W lies, a French one has Z.</summary>
public sealed class KeyLetter : Component
{
    [TemplateField] LText _label = null!;

    [TemplateField] public Key Key { get; set; }

    protected override void OnEnable() => _label.SetText(TextForm.Literal(KeyCaps.Of(Key)));
}
