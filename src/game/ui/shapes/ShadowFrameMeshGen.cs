namespace Lanternloft.UI;

/// <param name="FrameColor">Its alpha also fades the fill and the shadow.</param>
public readonly record struct ShadowFrameStyle(
    float Width, Color FrameColor, bool Fill = false, Color FillColor = default,
    Vector2 ShadowOffset = default, Color ShadowColor = default);

public static class ShadowFrameMeshGen
{
    /// <summary>Adds shadow, frame and fill as quads that nowhere overlap, so that the whole can be faded.</summary>
    public static void Populate(RectF rect, in ShadowFrameStyle style, MeshBuilder builder)
    {
        var fade = new Color(1, 1, 1, style.FrameColor.A);
        AddUncovered(rect with { X = rect.X + style.ShadowOffset.X, Y = rect.Y + style.ShadowOffset.Y }, rect,
            style.ShadowColor * fade, builder);

        Color fill = style.FillColor * fade;
        if (style.Fill && fill == style.FrameColor)
        {
            Add(rect.Min, rect.Max, fill, builder);
            return;
        }

        RectF inside = rect.Inset(MathF.Max(MathF.Min(style.Width, rect.Size.MinComp() / 2), 0));
        AddUncovered(rect, inside, style.FrameColor, builder);
        if (style.Fill) Add(inside.Min, inside.Max, fill, builder);
    }

    /// <summary>What the cover leaves of the area: up to two whole columns, and up to two strips between them.</summary>
    static void AddUncovered(RectF area, RectF cover, Color32 color, MeshBuilder builder)
    {
        Vector2 min = Vector2.Clamp(cover.Min, area.Min, area.Max), max = Vector2.Clamp(cover.Max, area.Min, area.Max);
        Add(area.Min, new(min.X, area.YMax), color, builder);
        Add(new(max.X, area.Y), area.Max, color, builder);
        Add(new(min.X, area.Y), new(max.X, min.Y), color, builder);
        Add(new(min.X, max.Y), new(max.X, area.YMax), color, builder);
    }

    static void Add(Vector2 min, Vector2 max, Color32 color, MeshBuilder builder)
    {
        if (Vector2.GreaterThanAll(max, min)) builder.AddQuad(RectF.Between(min, max), color);
    }
}
