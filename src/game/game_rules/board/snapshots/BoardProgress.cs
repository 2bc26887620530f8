namespace Lanternloft.GameRules;

/// <summary>How many of a picture's cells are filled.</summary>
public readonly record struct BoardProgress(int Filled, int Total)
{
    public bool IsDone => Filled == Total;

    public int Percent => Total == 0 ? 100 : Filled * 100 / Total;

    /// <param name="quadrant">Counts only that quarter of a 20 x 20 board.</param>
    public static BoardProgress Of(GameSnapshot snapshot, LevelData level, Quadrant? quadrant = null)
    {
        int filled = 0, total = 0;
        foreach (CellIndex cell in CellIndexUtils.RangeSquare(level.Size))
        {
            bool isOutside = quadrant is { } quarter && quarter.ToLocal(cell.Coord(level.Size)) is null;
            if (isOutside || level[cell].IsX()) continue;

            total++;
            if (snapshot[cell].IsO()) filled++;
        }
        return new(filled, total);
    }

    public override string ToString() => $"{Filled}/{Total}";
}
