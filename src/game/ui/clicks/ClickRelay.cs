namespace Lanternloft.UI;

public interface IClickRelayHandler
{
    void OnClick(Clickable clickable);
}

/// <summary>A relay's handler that catches taps for another button, as a tutorial's overlay does.</summary>
public interface IClickStandIn
{
    /// <summary>Where the press is shown; with none, on the relay's own button.</summary>
    ClickFeedback? StandsFor { get; }
}

/// <summary>Hands the clicks of the <see cref="Clickable"/> beside it to a component elsewhere.</summary>
public sealed class ClickRelay : Component, IClickableClickHandler
{
    [TemplateField] public IClickRelayHandler? Handler { get; set; }

    void IClickableClickHandler.OnClick(Clickable clickable, UIPointerData pointer) =>
        (Handler ?? throw new InvalidOperationException($"{this} was clicked, but has no handler.")).OnClick(clickable);
}
