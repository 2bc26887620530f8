namespace Lanternloft.UI;

/// <summary>Lets a tap on this object count as one on a button elsewhere, to give that a larger area.</summary>
public sealed class TapRelay : Component, IUIPointerDown, IUIPointerUp, IUIPointerClick
{
    [TemplateField] Clickable _clickable = null!;

    // A hidden button could not be hit, so it takes no relayed taps either.
    Clickable? Listener => _clickable.IsActive ? _clickable : null;

    void IUIPointerDown.OnPointerDown(UIPointerData pointer) => (Listener as IUIPointerDown)?.OnPointerDown(pointer);

    void IUIPointerUp.OnPointerUp(UIPointerData pointer) => (Listener as IUIPointerUp)?.OnPointerUp(pointer);

    void IUIPointerClick.OnPointerClick(UIPointerData pointer) => (Listener as IUIPointerClick)?.OnPointerClick(pointer);
}
