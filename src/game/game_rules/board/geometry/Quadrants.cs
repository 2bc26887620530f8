using System.Collections.Immutable;

namespace Lanternloft.GameRules;

/// <summary>A 10 x 10 quarter of a 20 x 20 board, which can be played on its own.</summary>
public enum Quadrant : byte
{
    BottomLeft = 0,
    BottomRight = 1,
    TopLeft = 2,
    TopRight = 3,
}

/// <summary>Maps between a 20 x 20 board and its quarters.</summary>
public static class Quadrants
{
    public const int Size = 10;
    public const int WholeSize = 2 * Size;

    /// <summary>In reading order.</summary>
    public static ImmutableArray<Quadrant> All { get; } =
        [Quadrant.TopLeft, Quadrant.TopRight, Quadrant.BottomLeft, Quadrant.BottomRight];

    public static bool Splits(int size) => size == WholeSize;

    public static Coord Origin(this Quadrant quadrant) => new((int)quadrant % 2 * Size, (int)quadrant / 2 * Size);

    public static Coord ToWhole(this Quadrant quadrant, Coord local) => local + quadrant.Origin();

    public static CellIndex ToWhole(this Quadrant quadrant, CellIndex local) =>
        quadrant.ToWhole(local.Coord(Size)).Idx(WholeSize);

    /// <returns>None for a cell of another quarter.</returns>
    public static Coord? ToLocal(this Quadrant quadrant, Coord whole)
    {
        Coord local = whole - quadrant.Origin();
        return local.IsInSize(Size) ? local : null;
    }

    /// <summary>The quarter's 100 entries out of the 400 of a whole board.</summary>
    public static T[] Cut<T>(this Quadrant quadrant, ReadOnlySpan<T> whole)
    {
        var quarter = new T[Size * Size];
        foreach (CellIndex local in CellIndexUtils.RangeSquare(Size))
            quarter[local] = whole[quadrant.ToWhole(local)];
        return quarter;
    }

    /// <summary>Writes the quarter's 100 entries to their places among the 400 of a whole board.</summary>
    public static void Paste<T>(this Quadrant quadrant, ReadOnlySpan<T> quarter, Span<T> whole)
    {
        foreach (CellIndex local in CellIndexUtils.RangeSquare(Size))
            whole[quadrant.ToWhole(local)] = quarter[local];
    }
}
