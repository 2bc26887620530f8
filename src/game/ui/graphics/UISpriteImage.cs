namespace Lanternloft.UI;

/// <summary>A whole sprite, stretched over the rectangle or as large as fits into it.</summary>
public sealed class UISpriteImage : UIImageBase
{
    [TemplateField] bool _preserveAspect;

    protected override void OnPopulateMesh(Sprite sprite, Color color, MeshBuilder builder) =>
        builder.AddSprite(sprite, _preserveAspect ? Fit(sprite.PixelRect.Size) : Area, color);

    RectF Fit(Vector2 picture)
    {
        Vector2 size = picture * MathF.Min(Area.Width / picture.X, Area.Height / picture.Y);
        return new RectF(-Rect!.Pivot * size, size);
    }
}
