using System.Runtime.InteropServices;
using Corners = Lanternloft.Foundation.Corner;

namespace Lanternloft.UI;

/// <summary>
/// The edge of a flat shape, drawn point by point in either direction. It closes by itself and must not cross itself.
/// </summary>
public sealed class Outline
{
    // How far a straight piece may lie from the curve that it stands for, in pixels.
    const float Tolerance = 0.1f;
    const int MostPiecesPerCurve = 32;

    static readonly Outline _shared = new();

    readonly List<Vector2> _points = [];
    float _pixel;

    public ReadOnlySpan<Vector2> Points => CollectionsMarshal.AsSpan(_points)[..^(EndsAtItsStart ? 1 : 0)];

    bool EndsAtItsStart => _points.Count > 1 && IsSame(_points[0], _points[^1]);

    /// <summary>Starts an outline that is as fine as the builder's pixels ask for. The one begun before is gone.</summary>
    public static Outline Begin(MeshBuilder builder)
    {
        _shared._points.Clear();
        _shared._pixel = builder.Feather;
        return _shared;
    }

    public Outline LineTo(Vector2 point)
    {
        if (_points.Count == 0 || !IsSame(_points[^1], point)) _points.Add(point);
        return this;
    }

    /// <summary>A quadratic Bézier curve from the last point.</summary>
    public Outline CurveTo(Vector2 control, Vector2 end)
    {
        Vector2 start = _points[^1];
        int pieces = PiecesFor((start + end - 2 * control).Length() / 4);
        for (int i = 1; i <= pieces; i++)
        {
            float t = (float)i / pieces;
            LineTo(Vector2.Lerp(Vector2.Lerp(start, control, t), Vector2.Lerp(control, end, t), t));
        }
        return this;
    }

    /// <summary>The corner of a polygon, rounded off over <paramref name="reach"/> along both of its sides.</summary>
    public Outline Corner(Vector2 from, Vector2 corner, Vector2 to, float reach) =>
        LineTo(corner + Vector2.Normalize(from - corner) * reach)
            .CurveTo(corner, corner + Vector2.Normalize(to - corner) * reach);

    /// <summary>A counter-clockwise piece of a circle; angles are in degrees.</summary>
    public Outline Arc(Vector2 center, float radius, float from, float sweep = 90)
    {
        int pieces = PiecesFor(radius * MathF.Pow(float.DegreesToRadians(sweep), 2) / 8);
        for (int i = 0; i <= pieces; i++)
        {
            (float sin, float cos) = MathF.SinCos(float.DegreesToRadians(from + sweep * i / pieces));
            LineTo(center + new Vector2(cos, sin) * radius);
        }
        return this;
    }

    /// <summary>All around a rounded rectangle, counter-clockwise. It ends at the left end of the bottom edge.</summary>
    public Outline Around(RectF area, float radius, Corners rounded = Corners.All)
    {
        radius = MathF.Max(MathF.Min(radius, MaxRadius(area, rounded)), 0);
        Round(Corners.BR, new(area.XMax, area.Y), inward: new(-1, 1), from: 270);
        Round(Corners.TR, area.Max, inward: new(-1, -1), from: 0);
        Round(Corners.TL, new(area.X, area.YMax), inward: new(1, -1), from: 90);
        Round(Corners.BL, area.Min, inward: new(1, 1), from: 180);
        return this;

        void Round(Corners corner, Vector2 at, Vector2 inward, float from)
        {
            if (rounded.Has(corner)) Arc(at + inward * radius, radius, from);
            else LineTo(at);
        }
    }

    /// <summary>Moves, turns or mirrors all that has been drawn so far.</summary>
    public Outline Transform(Matrix3x2 matrix)
    {
        foreach (ref Vector2 point in CollectionsMarshal.AsSpan(_points)) point = Vector2.Transform(point, matrix);
        return this;
    }

    /// <summary>Corners that are all on one side may reach across the whole rectangle, others only to its middle.</summary>
    static float MaxRadius(RectF area, Corners rounded) => MathF.Min(
        rounded.Has(Corners.L) && rounded.Has(Corners.R) ? area.Width / 2 : area.Width,
        rounded.Has(Corners.B) && rounded.Has(Corners.T) ? area.Height / 2 : area.Height);

    // The error falls with the square of the number of pieces.
    int PiecesFor(float errorOfOnePiece) =>
        Math.Clamp((int)MathF.Ceiling(MathF.Sqrt(errorOfOnePiece / (Tolerance * _pixel))), 1, MostPiecesPerCurve);

    static bool IsSame(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < 1e-4f;
}
