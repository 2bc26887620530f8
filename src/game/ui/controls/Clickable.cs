namespace Lanternloft.UI;

/// <summary>Makes an object a button. It or something below it needs a graphic that pointers can hit.</summary>
public sealed class Clickable : Component, IUIPointerDown, IUIPointerUp, IUIPointerClick
{
    [TemplateField] bool _interactable = true;

    UIPointerData? _presser;
    UIPointerData? _mayClick;

    public event Action<Clickable>? OnClick;

    /// <summary>Whether a pointer holds it down.</summary>
    public bool IsPressed => _presser is not null;

    public bool IsInteractableSelf() => _interactable;

    /// <summary>Whether it and all groups above it are interactable.</summary>
    public bool IsInteractable() => _interactable && RaycastUtils.IsInteractionAllowed(Node);

    public void SetInteractable(bool value)
    {
        _interactable = value;
        if (!value) _mayClick = null;
    }

    /// <summary>Clicks it by code, as for a key, if a player could click it now.</summary>
    public void ProxyClick()
    {
        if (IsActive && IsInteractable()) OnClick?.Invoke(this);
    }

    void IUIPointerDown.OnPointerDown(UIPointerData pointer)
    {
        if (!IsPressed) _presser = _mayClick = IsInteractable() ? pointer : null;
    }

    void IUIPointerUp.OnPointerUp(UIPointerData pointer)
    {
        if (pointer == _presser) _presser = null;
    }

    void IUIPointerClick.OnPointerClick(UIPointerData pointer)
    {
        if (pointer != _mayClick) return;
        _mayClick = null;
        ProxyClick();
    }

    protected override void OnDisable() => _presser = _mayClick = null;
}
