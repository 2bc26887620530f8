namespace Lanternloft.UI;

/// <summary>After each click, the <see cref="Clickable"/> beside it ignores taps for a moment.</summary>
public sealed class ClickThrottle : Component, IClickableClickHandler
{
    [TemplateField] float _seconds = 0.15f;

    void IClickableClickHandler.OnClick(Clickable clickable, UIPointerData pointer) => clickable.HoldOff(_seconds);
}
