namespace Lanternloft.GameRules;

/// <summary>Which cells belong to the picture. Kept twice, so that a column is one slice just as a row is.</summary>
public readonly struct LevelSolution
{
    readonly Pix[] _rows;
    readonly Pix[] _cols;

    public LevelSolution(ColorMatrix picture)
    {
        Width = picture.Width;
        _rows = new Pix[picture.Colors.Length];
        _cols = new Pix[picture.Colors.Length];
        foreach (CellIndex cell in CellIndexUtils.RangeSquare(Width))
        {
            var (x, y) = cell.Coord(Width);
            _rows[cell] = _cols[x * Height + y] = picture.Colors[cell].A == 0 ? Pix.X : Pix.O;
        }
    }

    public int Width { get; }

    public int Height => Width;

    public Pix this[CellIndex cell] => _rows[cell];

    public ReadOnlySpan<Pix> this[Lane lane] => (lane.IsX ? _rows : _cols).AsSpan(lane.Index * Width, Width);

    public bool IsEmpty(Lane lane) => !this[lane].Contains(Pix.O);
}

/// <summary>A cell of the solution.</summary>
public enum Pix : byte
{
    /// <summary>Stays empty.</summary>
    X = 0,

    /// <summary>Belongs to the picture.</summary>
    O = 1,
}

public static class PixUtils
{
    public static bool IsX(this Pix pix) => pix == Pix.X;

    public static bool IsO(this Pix pix) => pix == Pix.O;
}

/// <summary>A square picture, row by row from the bottom. A cell that is wholly transparent is not part of it.</summary>
public readonly record struct ColorMatrix(Color32[] Colors, int Width);
