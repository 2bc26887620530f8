using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>Lets the lobby's scroll bar swell while the list moves.</summary>
public sealed class NonogramGalleryLobbyScrollbar : Component
{
    const float GrownWidth = 9, GrowSeconds = 0.22f, SettleSeconds = 0.3f, RestSeconds = 0.4f;

    [TemplateField] UIScrollBar _bar = null!;
    [TemplateField] UIGraphic _track = null!;
    [TemplateField] RectNode _handle = null!;

    float _lastValue;
    double _movedAt;
    bool _isGrown;
    TweenTracker _tween;

    public void SetShown(bool shown)
    {
        _track.Enabled = shown;
        _handle.SceneObject.SetActive(shown);
    }

    protected override void OnEnable() => _lastValue = _bar.value;

    protected override void OnDisable()
    {
        _tween.Kill();
        _isGrown = false;
        _handle.SetSizeDeltaX(0);
    }

    protected override void OnLateUpdate()
    {
        bool moves = _bar.isPointerDown || !_bar.value.Approximately(_lastValue);
        if (moves) (_lastValue, _movedAt) = (_bar.value, HeldClock.Now);
        if (moves == _isGrown || (!moves && HeldClock.Now - _movedAt < RestSeconds)) return;

        _isGrown = moves;
        _tween.Kill();
        _tween = (moves
            ? _handle.TweenSizeDeltaX(GrownWidth, GrowSeconds).SetEase(Ease.OutBack)
            : _handle.TweenSizeDeltaX(0, SettleSeconds).SetEase(Ease.InOutSine)).Track();
    }
}
