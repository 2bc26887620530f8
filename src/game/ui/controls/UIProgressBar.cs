namespace Lanternloft.UI;

/// <summary>Fills a track from the left by moving the right anchor of its bar.</summary>
public sealed class UIProgressBar : Component
{
    [TemplateField] RectNode _bar = null!;
    [TemplateField] float _ratio;

    /// <summary>From 0 to 1. At 0 the bar is hidden, since its round ends would still show.</summary>
    public float Ratio
    {
        get => _ratio;
        set
        {
            _ratio = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
            _bar.AnchorMax = _bar.AnchorMax with { X = _ratio };
            _bar.SceneObject.SetActive(_ratio > 0);
        }
    }

    protected override void OnEnable() => Ratio = _ratio;

    protected override void OnAnimated() => Ratio = _ratio;
}
