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

/// <summary>All lanes of a board, for <c>foreach</c>: the rows from the bottom, then the columns from the left.</summary>
public struct LevelLanes(int levelSize)
{
    int _number = -1;

    public readonly Lane Current => _number < levelSize ? Lane.H(_number) : Lane.V(_number - levelSize);

    public bool MoveNext() => ++_number < 2 * levelSize;

    public readonly LevelLanes GetEnumerator() => this;
}

/// <summary>The positions along a lane from <paramref name="Begin"/> up to, but not including, <paramref name="End"/>.</summary>
public readonly record struct LaneSpan(byte Begin, byte End)
{
    public int Length => End - Begin;

    public bool Contains(int position) => position >= Begin && position < End;

    public Enumerator GetEnumerator() => new(this);

    public override string ToString() => $"{Begin}:{End}";

    public struct Enumerator(LaneSpan span)
    {
        public int Current { get; private set; } = span.Begin - 1;

        public bool MoveNext() => ++Current < span.End;
    }
}
