namespace Lanternloft.GameRules;

/// <summary>A cell's number on a square board, counted row by row from the bottom left.</summary>
public readonly record struct CellIndex(ushort Val)
{
    public Coord Coord(int size) => new(Val % size, Val / size);

    public static implicit operator int(CellIndex cell) => cell.Val;

    public static explicit operator CellIndex(int number) => new((ushort)number);

    public override string ToString() => $"{Val}";
}
