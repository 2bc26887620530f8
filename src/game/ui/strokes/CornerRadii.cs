namespace Lanternloft.UI;

/// <summary>How round each corner of a rectangle is, clockwise from the top left.</summary>
public record struct CornerRadii(float TL, float TR, float BR, float BL)
{
    const float LeastRound = 0.001f;

    public CornerRadii(float all) : this(all, all, all, all) { }

    /// <summary>The radii of a rectangle grown by that much. Sharp corners stay sharp, and round ones round.</summary>
    public readonly CornerRadii Offset(float delta)
    {
        return new(Grown(TL), Grown(TR), Grown(BR), Grown(BL));

        float Grown(float radius) => radius > 0 ? MathF.Max(radius + delta, LeastRound) : 0;
    }

    /// <summary>Shrinks all four alike until no two overlap on a rectangle of that size.</summary>
    public readonly CornerRadii ClampTo(Vector2 size)
    {
        (float tl, float tr, float br, float bl) = Vector4.Max(new(TL, TR, BR, BL), Vector4.Zero);
        size = Vector2.Max(size, Vector2.Zero);
        float share = MathF.Min(Share(size.X, MathF.Max(tl + tr, br + bl)), Share(size.Y, MathF.Max(tl + bl, tr + br)));
        return new(tl * share, tr * share, br * share, bl * share);

        static float Share(float side, float needed) => needed > side ? side / needed : 1;
    }
}
