namespace Lanternloft.Engine;

/// <summary>An upright rectangle. Since y points up, (<see cref="X"/>, <see cref="Y"/>) is its bottom left corner.</summary>
public record struct RectF(float X, float Y, float Width, float Height)
{
    public RectF(Vector2 min, Vector2 size) : this(min.X, min.Y, size.X, size.Y) { }

    public static RectF Unit => new(0, 0, 1, 1);

    public static RectF Between(Vector2 min, Vector2 max) => new(min, max - min);

    public static RectF Around(Vector2 center, Vector2 size) => new(center - size / 2, size);

    public readonly float XMax => X + Width;
    public readonly float YMax => Y + Height;
    public readonly Vector2 Min => new(X, Y);
    public readonly Vector2 Max => new(XMax, YMax);
    public readonly Vector2 Size => new(Width, Height);
    public readonly Vector2 Center => Min + Size / 2;

    /// <summary>The left and bottom edges belong to the rectangle, the right and top ones do not.</summary>
    public readonly bool Contains(Vector2 point) => point.X >= X && point.X < XMax && point.Y >= Y && point.Y < YMax;

    public readonly bool Overlaps(RectF other) => other.XMax > X && other.X < XMax && other.YMax > Y && other.Y < YMax;

    /// <summary>What both cover; without any area where they do not overlap.</summary>
    public readonly RectF Intersect(RectF other)
    {
        Vector2 min = Vector2.Max(Min, other.Min);
        return Between(min, Vector2.Max(min, Vector2.Min(Max, other.Max)));
    }

    /// <summary>Moves the edges inwards by (left, bottom, right, top); negative values grow the rectangle.</summary>
    public readonly RectF Inset(Vector4 by) => new(X + by.X, Y + by.Y, Width - by.X - by.Z, Height - by.Y - by.W);

    public readonly RectF Inset(float by) => Inset(new Vector4(by));

    public override readonly string ToString() => FormattableString.Invariant($"({X}, {Y}) {Width} x {Height}");
}
