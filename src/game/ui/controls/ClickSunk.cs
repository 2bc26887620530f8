namespace Lanternloft.UI;

/// <summary>
/// Shows the state of the <see cref="Clickable"/> beside it: the button sinks at once, rises softly and greys out.
/// </summary>
public sealed class ClickSunk : Component
{
    const float RiseSeconds = 0.12f;

    [TemplateField] UIButtonGraphic _face = null!;

    Clickable Button => field ??= SceneObject.Get<Clickable>()
        ?? throw new InvalidOperationException($"'{Name}' has a ClickSunk, but no Clickable for it to follow.");

    protected override void OnLateUpdate()
    {
        _face.IsDisabled = !Button.IsInteractableSelf();
        _face.Sink = Button.IsPressed ? 1 : MathF.Max(0, _face.Sink - Clocks.UnscaledStep / RiseSeconds);
    }

    protected override void OnEnable() => _face.Sink = 0;
}
