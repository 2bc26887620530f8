using Lanternloft.Text;

namespace Lanternloft.Nonogram;

/// <summary>Names a key as the player's keyboard does: where W lies, a French one has Z.</summary>
public sealed class KeyLetter : Component
{
    [TemplateField] Key _key;
    [TemplateField] LText _label = null!;

    protected override void OnEnable() => _label.SetText(TextForm.Literal(KeyCaps.Of(_key)));
}
