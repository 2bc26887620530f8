namespace Lanternloft.UI;

/// <summary>Speeds the whole game up while the <see cref="Clickable"/> beside it is held down.</summary>
public sealed class FastForwardButton : Component, IClickablePressedHandler, IClickableReleasedHandler
{
    [TemplateField] float _timeScale = 4;

    void IClickablePressedHandler.OnPressed(Clickable clickable, UIPointerData pointer) => TimeScale.Set(this, _timeScale);

    void IClickableReleasedHandler.OnReleased(Clickable clickable, UIPointerData pointer) => TimeScale.Unset(this);

    protected override void OnDisable() => TimeScale.Unset(this);
}
