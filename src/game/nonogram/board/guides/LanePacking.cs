using Lanternloft.GameRules;

namespace Lanternloft.Nonogram;

/// <summary>Where the blocks that a lane still lacks would lie if all were pushed to one of its ends.</summary>
public static class LanePacking
{
    /// <summary>
    /// Leaves out the crosses and the settled blocks at both ends. If the rest cannot hold the other blocks, nothing is settled.
    /// </summary>
    public static (LaneSpan Open, Range Unsettled) Open(ReadOnlySpan<FillState> cells, ReadOnlySpan<LaneSpan> blocks)
    {
        int begin = 0, end = cells.Length, first = 0, last = blocks.Length;
        while (true)
        {
            while (begin < end && cells[begin].IsX()) begin++;
            if (first == last || !FilledWhole(cells[begin..end], blocks[first].Length, fromEnd: false)) break;
            begin = Math.Min(begin + blocks[first++].Length + 1, end);
        }
        while (true)
        {
            while (end > begin && cells[end - 1].IsX()) end--;
            if (first == last || !FilledWhole(cells[begin..end], blocks[last - 1].Length, fromEnd: true)) break;
            end = Math.Max(end - blocks[--last].Length - 1, begin);
        }

        return end - begin < Needed(blocks[first..last])
            ? (new(0, (byte)cells.Length), ..blocks.Length)
            : (new((byte)begin, (byte)end), first..last);
    }

    /// <summary>Writes where each block begins at the earliest and at the latest.</summary>
    public static void Pack(ReadOnlySpan<LaneSpan> blocks, LaneSpan open, Span<int> first, Span<int> last)
    {
        int slack = open.Length - Needed(blocks);
        for (int k = 0, at = open.Begin; k < blocks.Length; at += blocks[k++].Length + 1)
            (first[k], last[k]) = (at, at + slack);
    }

    static int Needed(ReadOnlySpan<LaneSpan> blocks)
    {
        int cells = blocks.Length - 1;
        foreach (LaneSpan block in blocks) cells += block.Length;
        return cells;
    }

    static bool FilledWhole(ReadOnlySpan<FillState> cells, int length, bool fromEnd)
    {
        int run = 0;
        while (run < cells.Length && cells[fromEnd ? ^(run + 1) : run].IsO()) run++;
        return run == length;
    }
}
