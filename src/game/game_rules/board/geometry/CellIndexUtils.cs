namespace Lanternloft.GameRules;

public static class CellIndexUtils
{
    public static CellIndex Idx(int x, int y, int size) => (CellIndex)(y * size + x);

    public static CellIndex Idx(this Coord coord, int size) => Idx(coord.X, coord.Y, size);

    public static CellIndexEnumerable Range(int count) => new(first: 0, step: 1, count);

    /// <summary>Every cell of a board.</summary>
    public static CellIndexEnumerable RangeSquare(int size) => Range(size * size);

    public static CellIndex Rand(int size) => (CellIndex)Rng.Shared.Int(0, size * size);
}
