using Lanternloft.Text;

namespace Lanternloft.UI;

/// <summary>Shows an amount in its label, if it has one, and pops its icon when the amount changes.</summary>
public sealed class UICounter : Component
{
    const float PopSeconds = 0.25f;
    const float PopFrom = 0.7f;

    [TemplateField] int _value;
    [TemplateField] LText? _label;
    [TemplateField] Node _icon = null!;

    float _popLeft;

    public int Value
    {
        get => _value;
        set
        {
            if (value == _value) return;
            _value = value;
            _popLeft = 1;
            ShowValue();
        }
    }

    protected override void OnEnable()
    {
        _popLeft = 0;
        _icon.LocalScale = Vector3.One;
        ShowValue();
    }

    protected override void OnLateUpdate()
    {
        if (_popLeft == 0) return;
        _popLeft = MathF.Max(0, _popLeft - Clocks.UnscaledStep / PopSeconds);
        _icon.LocalScale = new Vector3(float.Lerp(1, PopFrom, _popLeft * _popLeft));
    }

    protected override void OnAnimated() => ShowValue();

    void ShowValue() => _label?.SetText(_value);
}
