using System.Globalization;
using System.Text;

namespace Lanternloft.Baker;

/// <summary>Draws the rim of some squares of a grid as smooth curves, so that stairs become slopes and corners round.</summary>
static class CellOutline
{
    // Relaxing shrinks a form, and its counterpart lets it swell again by nearly as much.
    const float Relax = 0.5f, Swell = -0.52f;

    static readonly (int X, int Y)[] _directions = [(1, 0), (0, 1), (-1, 0), (0, -1)];

    /// <param name="cells">As [column, row] from the top left.</param>
    /// <param name="side">Of one square, in the drawing's units.</param>
    /// <returns>SVG path data around the origin in the grid's top left corner.</returns>
    public static string PathOf(bool[,] cells, float side)
    {
        var path = new StringBuilder();
        HashSet<(int X, int Y, int Direction)> edges = EdgesOf(cells);
        while (edges.Count > 0) Append(path, [.. Follow(edges).Select(corner => side * corner)]);
        return path.ToString();
    }

    // Clockwise, so that the cell lies to the right of its edge.
    static HashSet<(int X, int Y, int Direction)> EdgesOf(bool[,] cells)
    {
        HashSet<(int X, int Y, int Direction)> edges = [];
        for (int x = 0; x < cells.GetLength(0); x++)
        {
            for (int y = 0; y < cells.GetLength(1); y++)
            {
                if (!cells[x, y]) continue;
                if (!cells.At(x, y - 1)) edges.Add((x, y, 0));
                if (!cells.At(x + 1, y)) edges.Add((x + 1, y, 1));
                if (!cells.At(x, y + 1)) edges.Add((x + 1, y + 1, 2));
                if (!cells.At(x - 1, y)) edges.Add((x, y + 1, 3));
            }
        }
        return edges;
    }

    /// <summary>Takes one closed line out of the edges. Where two squares touch at a corner, it joins them.</summary>
    static List<Vector2> Follow(HashSet<(int X, int Y, int Direction)> edges)
    {
        List<Vector2> corners = [];
        var (x, y, direction) = edges.First();
        while (edges.Remove((x, y, direction)))
        {
            corners.Add(new(x, y));
            (x, y) = (x + _directions[direction].X, y + _directions[direction].Y);
            foreach (int turn in (ReadOnlySpan<int>)[3, 0, 1])
            {
                int next = (direction + turn) % 4;
                if (!edges.Contains((x, y, next))) continue;

                direction = next;
                break;
            }
        }
        return corners;
    }

    // The corners guide a curve that runs through the middle of every edge.
    static void Append(StringBuilder path, Vector2[] corners)
    {
        if (corners.Length > 4) corners = Moved(Moved(corners, Relax), Swell);

        Vector2 start = (corners[^1] + corners[0]) / 2;
        path.Append(CultureInfo.InvariantCulture, $"M{start.X:0.##} {start.Y:0.##}");
        foreach (var (i, corner) in corners.Index())
        {
            Vector2 end = (corner + corners[(i + 1) % corners.Length]) / 2;
            path.Append(CultureInfo.InvariantCulture, $"Q{corner.X:0.##} {corner.Y:0.##} {end.X:0.##} {end.Y:0.##}");
        }
        path.Append('Z');
    }

    /// <summary>Takes every corner some of the way to the middle between its neighbours.</summary>
    static Vector2[] Moved(Vector2[] corners, float share)
    {
        int count = corners.Length;
        return [.. corners.Select((corner, i) =>
            Vector2.Lerp(corner, (corners[(i + count - 1) % count] + corners[(i + 1) % count]) / 2, share))];
    }
}
