namespace Lanternloft.Foundation;

public static class RectUtils
{
    public static RectF CenterSize(float x, float y, float width, float height) => RectF.Around(new(x, y), new(width, height));

    public static RectF CenterSize(Vector2 center, Vector2 size) => RectF.Around(center, size);

    /// <summary>The smallest rectangle that holds both.</summary>
    public static RectF Encapsulate(this RectF a, RectF b) => RectF.Between(Vector2.Min(a.Min, b.Min), Vector2.Max(a.Max, b.Max));

    /// <summary>The point at those shares of the width and the height.</summary>
    public static Vector2 Point01(this RectF rect, float x, float y) => rect.Min + rect.Size * new Vector2(x, y);
}
