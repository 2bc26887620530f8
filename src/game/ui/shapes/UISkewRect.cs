namespace Lanternloft.UI;

/// <summary>A parallelogram that stays inside its rectangle.</summary>
public sealed class UISkewRect : UIShape
{
    /// <summary>How far the sides lean to the right for each unit of height.</summary>
    [TemplateField] float _slope = 1;

    protected override void AddShape(Color color, MeshBuilder builder)
    {
        float lean = Area.Height * _slope, right = MathF.Max(lean, 0), left = MathF.Max(-lean, 0);
        Outline outline = Outline.Begin(builder)
            .LineTo(new(Area.X + left, Area.Y))
            .LineTo(new(Area.XMax - right, Area.Y))
            .LineTo(new(Area.XMax - left, Area.YMax))
            .LineTo(new(Area.X + right, Area.YMax));
        builder.AddShape(outline, color);
    }
}
