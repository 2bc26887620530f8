namespace Lanternloft.UI;

/// <summary>Plays a tween definition from rest on each click of the <see cref="Clickable"/> beside it.</summary>
public sealed class ClickTween : Component, IClickableClickHandler
{
    [TemplateField] TweenDef _def;

    /// <summary>Without one, its own object moves.</summary>
    [TemplateField] Component? _target;

    TweenTracker _tween;

    void IClickableClickHandler.OnClick(Clickable clickable, UIPointerData pointer)
    {
        _tween.RestoreAndKill();
        _tween = _def.CreateTween(_target ?? Node).DisableAutoKill().Track();
    }

    protected override void OnDisable() => _tween.RestoreAndKill();
}
