namespace Lanternloft.Content;

/// <summary>
/// A picture as it lies in its file: red, green and blue for each cell, row by row from the bottom, and no header.
/// </summary>
public static class PictureRecord
{
    const int BytesPerCell = 3;

    /// <summary>Stands for an empty cell, so no picture can use it.</summary>
    public static Color32 EmptyCell => new(255, 0, 255);

    /// <summary>In the first cell it says that the level does not exist, so no picture can begin with it.</summary>
    public static Color32 AbsentLevel => Color32.White;

    public static int Length(int size) => size * size * BytesPerCell;

    /// <returns>None for a level that does not exist.</returns>
    public static Color32[]? Read(ReadOnlySpan<byte> record)
    {
        var cells = new Color32[record.Length / BytesPerCell];
        for (int cell = 0, at = 0; cell < cells.Length; cell++, at += BytesPerCell)
        {
            var color = new Color32(record[at], record[at + 1], record[at + 2]);
            cells[cell] = color == EmptyCell ? default : color;
        }
        return cells[0] == AbsentLevel ? null : cells;
    }

    public static void Write(ReadOnlySpan<Color32> cells, Span<byte> record)
    {
        for (int cell = 0, at = 0; cell < cells.Length; cell++, at += BytesPerCell)
            (record[at], record[at + 1], record[at + 2], _) = cells[cell].A == 0 ? EmptyCell : cells[cell];
    }
}
