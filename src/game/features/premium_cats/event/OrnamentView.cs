using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>An ornament as it is drawn: in its own colours, or veiled in a single one.</summary>
public sealed class OrnamentView : Component
{
    [TemplateField] UIGraphic[] _graphics = [];
    [TemplateField] List<Animator> _animators = [];

    bool _isRevealed = true;

    public bool IsRevealed() => _isRevealed;

    public void Veil(Color color)
    {
        _isRevealed = false;
        foreach (UIGraphic graphic in _graphics) graphic.SetMaterialSolid(color);
        UpdateAndDisableAllAnimators();
    }

    public void Reveal()
    {
        _isRevealed = true;
        foreach (UIGraphic graphic in _graphics) graphic.SetMaterial(GraphicMaterialKind.Normal, Color.White);
    }

    /// <summary>Freezes it in its present pose.</summary>
    public void UpdateAndDisableAllAnimators()
    {
        foreach (Animator animator in _animators)
        {
            animator.Advance(0);
            animator.Enabled = false;
        }
    }

    public void EnableAllAnimators()
    {
        foreach (Animator animator in _animators) animator.Enabled = true;
    }
}
