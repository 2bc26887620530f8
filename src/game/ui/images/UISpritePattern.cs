namespace Lanternloft.UI;

/// <summary>A sprite repeated in staggered rows like wallpaper, starting at the pivot. Copies at the rim reach over it.</summary>
public sealed class UISpritePattern : UIImageBase
{
    [TemplateField] float _size = 64;
    [TemplateField] Vector2 _spacing = new(200, 160);

    protected override void OnPopulateMesh(Sprite sprite, Color color, MeshBuilder builder)
    {
        Vector2 step = Vector2.Max(_spacing, new Vector2(8));
        for (int row = (int)MathF.Floor(Area.Y / step.Y); row * step.Y < Area.YMax + _size; row++)
        {
            float stagger = row % 2 == 0 ? 0.25f : 0.75f;
            for (float column = MathF.Floor(Area.X / step.X) + stagger; column * step.X < Area.XMax + _size / 2; column++)
                builder.AddSprite(sprite, RectF.Around(new Vector2(column, row) * step, new Vector2(_size)), color);
        }
    }
}
