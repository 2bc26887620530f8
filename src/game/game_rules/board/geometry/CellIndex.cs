using System.Collections;

namespace Lanternloft.GameRules;

/// <summary>A cell's number on a square board, counted row by row from the bottom left.</summary>
public readonly record struct CellIndex(ushort Val)
{
    public Coord Coord(int size) => new(Val % size, Val / size);

    public static implicit operator int(CellIndex cell) => cell.Val;

    public static explicit operator CellIndex(int number) => new((ushort)number);

    public override string ToString() => $"{Val}";
}

public static class CellIndexUtils
{
    public static CellIndex Idx(int x, int y, int size) => (CellIndex)(y * size + x);

    public static CellIndex Idx(this Coord coord, int size) => Idx(coord.X, coord.Y, size);

    public static CellIndexEnumerable Range(int count) => new(first: 0, step: 1, count);

    /// <summary>Every cell of a board.</summary>
    public static CellIndexEnumerable RangeSquare(int size) => Range(size * size);

    public static CellIndex Rand(int size) => (CellIndex)Rng.Shared.Int(0, size * size);
}

/// <summary>Evenly spaced cells: a row, a column or a whole board. A <c>foreach</c> over it allocates nothing.</summary>
public readonly struct CellIndexEnumerable(int first, int step, int count) : IEnumerable<CellIndex>
{
    public Enumerator GetEnumerator() => new(first, step, count);

    IEnumerator<CellIndex> IEnumerable<CellIndex>.GetEnumerator()
    {
        foreach (CellIndex cell in this) yield return cell;
    }

    IEnumerator IEnumerable.GetEnumerator() => this.AsEnumerable().GetEnumerator();

    public struct Enumerator(int first, int step, int count)
    {
        int _position = -1;

        public readonly CellIndex Current => (CellIndex)(first + _position * step);

        public bool MoveNext() => ++_position < count;
    }
}
