using Lanternloft.Text;

namespace Lanternloft.UI;

/// <summary>A small round sign with a number or a mark. It widens with its text.</summary>
public sealed class UIBadge : Component
{
    const float WidthPerFurtherChar = 16;

    [TemplateField] string _text = "";
    [TemplateField] LText _label = null!;

    public string Text
    {
        get => _text;
        set
        {
            _text = value;
            _label.SetLiteral(value);
            Rect!.SetSize(axis: 0, Rect.LocalRect.Height + Math.Max(0, value.Length - 1) * WidthPerFurtherChar);
        }
    }

    protected override void OnEnable() => Text = _text;
}
