namespace Lanternloft.GameRules;

/// <summary>
/// Everything that can be known about one row or column from its clues and its own cells. Exact, and free of allocation.
/// </summary>
public static class LineSolver
{
    /// <summary>
    /// Writes <c>O</c> for each undecided cell that must be filled, <c>X</c> for each that must stay empty, and
    /// <c>Blank</c> for all others. A lane that contradicts its clues forces nothing.
    /// </summary>
    public static void MarkForcedCells(ReadOnlySpan<FillState> cells, ReadOnlySpan<LaneSpan> blocks, Span<FillState> forced)
    {
        var fit = new LaneFit(cells, blocks);
        var (canBeFilled, canBeGap) = (new BitField32(fit.CanBeFilled()), new BitField32(fit.CanBeGap()));
        for (int i = 0; i < cells.Length; i++)
        {
            bool isForced = cells[i].IsBlank() && canBeFilled[i] != canBeGap[i];
            forced[i] = !isForced ? FillState.Blank : canBeFilled[i] ? FillState.O : FillState.X;
        }
    }

    /// <summary>Whether an undecided cell must be filled. Forced crosses do not count.</summary>
    public static bool HasForcedFill(ReadOnlySpan<FillState> cells, ReadOnlySpan<LaneSpan> blocks)
    {
        var fit = new LaneFit(cells, blocks);
        return (fit.CanBeFilled() & ~fit.CanBeGap() & ~fit.Filled) != 0;
    }

    /// <summary>Tells for each block whether it is pinned: filled in its true place, with no other place left for it.</summary>
    public static void MarkPinnedBlocks(ReadOnlySpan<FillState> cells, ReadOnlySpan<LaneSpan> blocks, Span<bool> pinned)
    {
        var fit = new LaneFit(cells, blocks);
        for (int b = 0; b < blocks.Length; b++)
        {
            uint place = (1u << blocks[b].End) - (1u << blocks[b].Begin);
            bool isDrawn = (fit.Filled & place) == place;
            pinned[b] = isDrawn && (fit.Starts(b) & ~(1u << blocks[b].Begin)) == 0;
        }
    }
}
