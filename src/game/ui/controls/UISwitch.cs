namespace Lanternloft.UI;

/// <summary>An on-off switch, whose knob slides along its track when the <see cref="Clickable"/> beside it is clicked.</summary>
public sealed class UISwitch : Component
{
    const float SlideSeconds = 0.12f;

    [TemplateField] bool _on;
    [TemplateField] UIPaper _track = null!, _knob = null!;
    [TemplateField] Color _onFace, _onShade, _offFace, _offShade;
    [TemplateField] SfxDef? _onSfx, _offSfx;

    float _slide;

    /// <summary>The player has switched it. Setting <see cref="IsOn"/> does not raise this.</summary>
    public event Action<bool>? Switched;

    public bool IsOn
    {
        get => _on;
        set => _on = value;
    }

    protected override void OnAwake() => SceneObject.Get<Clickable>()?.OnClick += _ =>
    {
        _on = !_on;
        SfxPlayer.Play(_on ? _onSfx : _offSfx);
        Switched?.Invoke(_on);
    };

    protected override void OnEnable() => Show(_on ? 1 : 0);

    protected override void OnLateUpdate()
    {
        float slide = Math.Clamp(_slide + (_on ? 1 : -1) * Clocks.UnscaledStep / SlideSeconds, 0, 1);
        if (slide != _slide) Show(slide);
    }

    void Show(float slide)
    {
        _slide = slide;
        _track.color = Color.Lerp(_offFace, _onFace, slide);
        _track.Shade = _knob.Shade = Color.Lerp(_offShade, _onShade, slide);

        Vector2 track = _track.Rect!.LocalRect.Size;
        _knob.Rect!.AnchoredPosition = _knob.Rect.AnchoredPosition with { X = (slide - 0.5f) * (track.X - track.Y) };
    }
}
