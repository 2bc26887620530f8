using Lanternloft.UI;

namespace Lanternloft.World;

/// <summary>The part of the world that may be seen, and the orthographic sizes that it may be seen at.</summary>
public readonly record struct ScrollCameraConstraints(
    float Left, float Right, float Bottom, float Top, float MinOrtho, float MaxOrtho)
{
    /// <summary>Zoom is counted in logarithms of the size, so that equal pinches feel equal.</summary>
    public ScrollRange ZoomRange => new(MathF.Log(MinOrtho), MathF.Log(MaxOrtho));

    /// <summary>Only zooming in too far hangs on a rubber band; zooming out stops hard.</summary>
    public ScrollRange BandedZoom => new(MathF.Log(MinOrtho), float.PositiveInfinity);

    /// <summary>Where the camera's middle may be. A view wider than the world is centred.</summary>
    public ScrollRange X(float ortho, float aspect)
    {
        float middle = (Left + Right) / 2;
        return new ScrollRange(MathF.Min(Left + ortho * aspect, middle), MathF.Max(Right - ortho * aspect, middle));
    }

    /// <summary>A view taller than the world stands on its bottom.</summary>
    public ScrollRange Y(float ortho) => new(Bottom + ortho, MathF.Max(Bottom + ortho, Top - ortho));

    public ScrollCameraRanges Ranges(float ortho, float aspect) => new(X(ortho, aspect), Y(ortho));
}

/// <summary>Where the camera's middle may rest at one size.</summary>
public readonly record struct ScrollCameraRanges(ScrollRange X, ScrollRange Y)
{
    public ScrollRange this[Axis axis] => axis == Axis.X ? X : Y;

    public Vector2 Clamp(Vector2 at) => new(X.Clamp(at.X), Y.Clamp(at.Y));

    /// <summary>The place in other ranges that matches one in these: the same share inside, the same overshoot outside.</summary>
    public Vector2 CarryTo(ScrollCameraRanges to, Vector2 at) => new(Carry(X, to.X, at.X), Carry(Y, to.Y, at.Y));

    static float Carry(ScrollRange from, ScrollRange to, float at) =>
        at <= from.Min ? to.Min + (at - from.Min)
        : at >= from.Max ? to.Max + (at - from.Max)
        : float.Lerp(to.Min, to.Max, (at - from.Min) / (from.Max - from.Min));
}
