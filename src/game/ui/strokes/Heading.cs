namespace Lanternloft.UI;

/// <summary>Directions as vectors of length 1. Angles are in radians, counter-clockwise.</summary>
public static class Heading
{
    public static Vector2 Of(float angle)
    {
        (float sin, float cos) = MathF.SinCos(angle);
        return new(cos, sin);
    }

    /// <summary>Zero between a point and itself.</summary>
    public static Vector2 Between(Vector2 from, Vector2 to) => from == to ? Vector2.Zero : Vector2.Normalize(to - from);

    public static float Angle(Vector2 direction) => MathF.Atan2(direction.Y, direction.X);

    /// <summary>The shorter way round from one direction to the other.</summary>
    public static float Turn(Vector2 from, Vector2 to) => MathF.Atan2(Vector2.Cross(from, to), Vector2.Dot(from, to));

    public static Vector2 Left(Vector2 direction) => new(-direction.Y, direction.X);
}
