namespace Lanternloft.UI;

/// <summary>A point of a <see cref="StrokePath"/>, with what a stroke must know about the curve there.</summary>
/// <param name="Corner">Whether the path has a sharp corner here, which gets a join.</param>
/// <param name="Bend">The radius of the curve here; infinite where there is none.</param>
public record struct StrokePoint(Vector2 Pos, bool Corner = false, float Bend = float.PositiveInfinity)
{
    /// <summary>Points and distances along a path that lie closer together than this count as one.</summary>
    public const float Closest = 0.0001f;

    /// <summary>On an arc: where the tangents at its two ends meet.</summary>
    public Vector2 Apex { get; init; }

    /// <summary>On an arc: how far the apex moves for each unit of radius. Zero everywhere else.</summary>
    public Vector2 ApexDir { get; init; }

    public readonly bool IsOnArc => ApexDir != Vector2.Zero;

    public readonly bool IsAt(Vector2 place) => Vector2.DistanceSquared(Pos, place) <= Closest * Closest;

    public readonly bool SameArc(in StrokePoint other) => IsOnArc && Apex == other.Apex && ApexDir == other.ApexDir;
}
