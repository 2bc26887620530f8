namespace Lanternloft.UI;

/// <summary>
/// The face of a push button: it sinks at once when its <see cref="ClickFeedback"/> says so, springs back with a little hop, and
/// greys out while the <see cref="Clickable"/> beside it is switched off.
/// </summary>
public sealed class ClickSunk : Component, IClickableSunk
{
    const float RiseSeconds = 0.26f;
    const float Overshoot = 3;

    [TemplateField] UIButtonGraphic _face = null!;

    bool _isPressed;
    float _risen = 1;

    Clickable Button => field ??= SceneObject.Get<Clickable>()
        ?? throw new InvalidOperationException($"'{Name}' has a ClickSunk, but no Clickable for it to follow.");

    public void Press()
    {
        if (!IsActive || !_face.IsActive) return;

        if (_face.ColorSet is { HasPressed: true }) (_isPressed, _risen) = (true, 0);
        else L.E($"Sunk face on a set with no pressed look - colorSet={_face.ColorSet?.Name}", this);
    }

    public void Release() => _isPressed = false;

    // Not a tween: a button must come up even while game time stands still.
    protected override void OnLateUpdate()
    {
        if (!_isPressed) _risen = MathF.Min(1, _risen + Clocks.UnscaledStep / RiseSeconds);
        _face.Sink = 1 - EaseManager.EvaluateEquation(Ease.OutBack, _risen, Overshoot);
        _face.IsDisabled = !Button.IsInteractableSelf();
    }

    protected override void OnDisable()
    {
        (_isPressed, _risen) = (false, 1);
        if (_face.IsAlive()) _face.Sink = 0;
    }
}
