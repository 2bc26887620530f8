namespace Lanternloft.UI;

/// <summary>The patterned bars that fill a wide window on both sides of the game.</summary>
public sealed class LetterboxBars : Component
{
    [TemplateField] RectNode _left = null!, _right = null!;
    [TemplateField] UIGradationRect[] _grounds = [];

    /// <summary>Gives the bars colours that suit the screen between them, from the bottom up.</summary>
    public void SetGround(ColorGradient colors)
    {
        foreach (UIGradationRect ground in _grounds) ground.Gradient = colors;
    }

    /// <param name="content">In shares of the window.</param>
    internal void Surround(RectF content)
    {
        _left.AnchorMax = new Vector2(content.X, 1);
        _right.AnchorMin = new Vector2(content.XMax, 0);
        _left.SceneObject.SetActive(content.X > 0);
        _right.SceneObject.SetActive(content.XMax < 1);
    }
}
