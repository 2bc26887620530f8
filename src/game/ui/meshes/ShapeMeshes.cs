namespace Lanternloft.UI;

/// <summary>Flat shapes with smooth edges, for graphics that have no texture.</summary>
public static class ShapeMeshes
{
    // Keeps the soft edge of a sharp tip from shooting far out.
    const float LongestMitre = 2;

    extension(MeshBuilder builder)
    {
        /// <param name="radius">Too large a one gives a pill.</param>
        public void AddRoundedRect(RectF area, float radius, Color32 color, Corner rounded = Corner.All)
        {
            if (area.Width > 0 && area.Height > 0) builder.AddShape(Outline.Begin(builder).Around(area, radius, rounded), color);
        }

        /// <summary>A rounded face with a band of shade along its bottom, or along its top for a negative lip.</summary>
        public void AddLipped(RectF area, float radius, float lip, Color32 face, Color32 shade)
        {
            // The shade stops short of the far edge, where it would darken the face's soft rim.
            var band = new Vector4(0, MathF.Max(lip, 0), 0, MathF.Max(-lip, 0));
            if (lip != 0) builder.AddRoundedRect(area.Inset(new Vector4(0, band.W, 0, band.Y) / 2), radius, shade);
            builder.AddRoundedRect(area.Inset(band), radius, face);
        }

        public void AddCircle(Vector2 center, float radius, Color32 color) =>
            builder.AddRoundedRect(RectF.Around(center, new Vector2(2 * radius)), radius, color);

        /// <summary>A straight stroke with round ends.</summary>
        public void AddLine(Vector2 from, Vector2 to, float width, Color32 color)
        {
            float heading = float.RadiansToDegrees(MathF.Atan2(to.Y - from.Y, to.X - from.X));
            Outline stroke = Outline.Begin(builder).Arc(to, width / 2, heading - 90, 180).Arc(from, width / 2, heading + 90, 180);
            builder.AddShape(stroke, color);
        }

        public void AddShape(Outline outline, Color32 color)
        {
            ReadOnlySpan<Vector2> points = outline.Points;
            if (points.Length < 3 || color.A == 0) return;

            int first = builder.Poses.Count;
            float turn = MathF.Sign(Area(points));
            bool isConvex = true;
            for (int i = 0; i < points.Length; i++)
            {
                int next = (i + 1) % points.Length;
                Vector2 arriving = Vector2.Normalize(points[i] - points[i > 0 ? i - 1 : ^1]);
                Vector2 leaving = Vector2.Normalize(points[next] - points[i]);
                isConvex &= Vector2.Cross(arriving, leaving) * turn > -1e-3f;

                Vector2 outwards = Mitre(arriving, leaving) * (turn * builder.Feather / 2);
                builder.AddVertex(points[i] - outwards, color);
                builder.AddVertex(points[i] + outwards, color with { A = 0 });
                builder.JoinQuad(first + 2 * i, first + 2 * next, first + 2 * i + 1, first + 2 * next + 1);
            }

            if (isConvex) FillAsFan(builder, points.Length, first);
            else FillByCuttingEars(builder, points, first, turn);
        }
    }

    /// <summary>The step that moves both sides of a corner one unit to their right.</summary>
    static Vector2 Mitre(Vector2 arriving, Vector2 leaving)
    {
        Vector2 middle = (arriving + leaving) / 2;
        return new Vector2(middle.Y, -middle.X) / MathF.Max(middle.LengthSquared(), 1 / (LongestMitre * LongestMitre));
    }

    /// <summary>Positive for a counter-clockwise outline.</summary>
    internal static float Area(ReadOnlySpan<Vector2> points)
    {
        float twice = 0;
        for (int i = 2; i < points.Length; i++)
            twice += Vector2.Cross(points[i - 1] - points[0], points[i] - points[0]);
        return twice / 2;
    }

    static void FillAsFan(MeshBuilder builder, int corners, int first)
    {
        for (int i = 2; i < corners; i++)
            builder.AddTriangle(first, first + 2 * (i - 1), first + 2 * i);
    }

    static void FillByCuttingEars(MeshBuilder builder, ReadOnlySpan<Vector2> points, int first, float turn)
    {
        Span<int> left = stackalloc int[points.Length];
        for (int i = 0; i < left.Length; i++) left[i] = i;

        for (int at = 0, misses = 0; left.Length >= 3; at %= left.Length)
        {
            (int a, int b, int c) = (left[at > 0 ? at - 1 : ^1], left[at], left[(at + 1) % left.Length]);

            // After a whole round without an ear only slivers are left, and any corner will do.
            if (!IsEar(points[a], points[b], points[c], points, turn) && misses++ < left.Length)
            {
                at++;
                continue;
            }
            builder.AddTriangle(first + 2 * a, first + 2 * b, first + 2 * c);
            left[(at + 1)..].CopyTo(left[at..]);
            left = left[..^1];
            misses = 0;
        }
    }

    static bool IsEar(Vector2 a, Vector2 b, Vector2 c, ReadOnlySpan<Vector2> points, float turn)
    {
        if (!IsInward(a, b, c)) return false;
        foreach (Vector2 point in points)
        {
            bool isOutside = IsInward(b, a, point) || IsInward(c, b, point) || IsInward(a, c, point);
            if (!isOutside && point != a && point != b && point != c) return false;
        }
        return true;

        bool IsInward(Vector2 from, Vector2 to, Vector2 point) => Vector2.Cross(to - from, point - from) * turn > 0;
    }
}
