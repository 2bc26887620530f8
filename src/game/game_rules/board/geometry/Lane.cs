namespace Lanternloft.GameRules;

/// <summary>
/// A row (axis X: its cells differ in X) or a column (axis Y). Positions along it count from the left or the bottom.
/// </summary>
public readonly record struct Lane(Axis Axis, byte Index)
{
    public static Lane H(int row) => new(Axis.X, (byte)row);

    public static Lane V(int column) => new(Axis.Y, (byte)column);

    public bool IsX => Axis == Axis.X;

    public bool IsY => Axis == Axis.Y;

    public Coord GetCoord(int position) => IsX ? new(position, Index) : new(Index, position);

    public CellIndex GetIndex(int position, int size) => GetCoord(position).Idx(size);

    public int PositionOf(Coord coord) => IsX ? coord.X : coord.Y;

    public CellIndexEnumerable Range(int size) => new(GetIndex(0, size), step: IsX ? 1 : size, count: size);

    public override string ToString() => $"{Axis}:{Index}";
}
