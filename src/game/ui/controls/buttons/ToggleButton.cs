using Lanternloft.Text;

namespace Lanternloft.UI;

public interface IToggleConfirmReceiver
{
    void Confirm(bool shouldOn);
}

/// <summary>A button that reads "on" or "off". A click only asks its owner, who may confirm at once, later or never.</summary>
public sealed class ToggleButton : Component, IClickableClickHandler, IToggleConfirmReceiver
{
    [TemplateField] UIButtonGraphic _buttonGraphic = null!;
    [TemplateField] LText _text = null!;
    [TemplateField] ToggleState _onState = new(), _offState = new();

    Action<bool, IToggleConfirmReceiver>? _callback;

    public bool IsOn { get; private set; }

    public void SetState(bool on)
    {
        IsOn = on;
        ToggleState state = on ? _onState : _offState;
        _buttonGraphic.ColorSet = state.ColorSet;
        _text.SetText(state.Text);
    }

    /// <param name="callback">Is told the state that the player wishes for.</param>
    public void SetOnClick(Action<bool, IToggleConfirmReceiver>? callback) => _callback = callback;

    void IClickableClickHandler.OnClick(Clickable clickable, UIPointerData pointer) => _callback?.Invoke(!IsOn, this);

    void IToggleConfirmReceiver.Confirm(bool shouldOn)
    {
        if (this.IsAlive() && shouldOn != IsOn) SetState(shouldOn);
    }

    public sealed class ToggleState
    {
        [TemplateField] public ButtonColorSet? ColorSet { get; set; }

        [TemplateField] public TextForm Text { get; set; }
    }
}
