namespace Lanternloft.Text;

/// <summary>
/// Chooses among the places where lines may end, so that the costliest line costs least and, within that bound, all are as even
/// as can be. Node 0 is the start of the text and the last node its end. A line costs its width and the
/// larger penalty of its ends.
/// </summary>
readonly ref struct EvenLines
{
    const long Unreached = long.MaxValue;

    // For each node: how far into the text a line that ends there reaches, where the next one starts, and the penalty.
    readonly Span<int> _ends, _starts, _penalties;

    /// <param name="room">Of the length that <see cref="RoomFor"/> asks.</param>
    public EvenLines(Span<int> room, int totalWidth)
    {
        int nodes = room.Length / 3;
        _ends = room[..nodes];
        _starts = room.Slice(nodes, nodes);
        _penalties = room[(2 * nodes)..];
        SetNode(0, 0, 0, 0);
        SetNode(nodes - 1, totalWidth, totalWidth, 0);
    }

    int Nodes => _ends.Length;

    public static int RoomFor(int marks) => 3 * (marks + 2);

    public void SetNode(int node, int lineEnd, int nextLineStart, int penalty) =>
        (_ends[node], _starts[node], _penalties[node]) = (lineEnd, nextLineStart, penalty);

    /// <summary>Lists the nodes between the lines, last first, and answers the width of the widest line.</summary>
    public int Choose(int lines, TextScratch scratch, List<int> chosen)
    {
        using var tableScope = scratch.RentLongs((lines + 1) * Nodes, out Span<long> table);
        using var parentScope = scratch.RentInts(table.Length, out Span<int> parents);
        FindEvenest(lines, LeastLargestCost(lines, table), table, parents);

        int widest = 0;
        for (int line = lines, to = Nodes - 1; line > 0; line--)
        {
            int from = parents[line * Nodes + to];
            widest = Math.Max(widest, Width(from, to));
            if (from > 0) chosen.Add(from);
            to = from;
        }
        return widest;
    }

    int Width(int from, int to) => _ends[to] - _starts[from];

    long Cost(int from, int to) => (long)Width(from, to) + Math.Max(_penalties[from], _penalties[to]);

    // Both searches try ever longer last lines, and stop at the first whose width alone rules it out.
    long LeastLargestCost(int lines, Span<long> largest)
    {
        largest.Fill(Unreached);
        largest[0] = 0;
        for (int line = 1; line <= lines; line++)
        {
            Span<long> before = largest.Slice((line - 1) * Nodes, Nodes);
            for (int to = line; to < Nodes; to++)
            {
                long least = Unreached;
                for (int from = line == 1 ? 0 : to - 1; from >= line - 1 && Width(from, to) < least; from--)
                    least = Math.Min(least, Math.Max(before[from], Cost(from, to)));
                largest[line * Nodes + to] = least;
            }
        }
        return largest[^1];
    }

    /// <summary>The least sum of squared costs. Of equal sums, that with the later break wins.</summary>
    void FindEvenest(int lines, long mostCost, Span<long> sums, Span<int> parents)
    {
        sums.Fill(Unreached);
        sums[0] = 0;
        for (int line = 1; line <= lines; line++)
        {
            Span<long> before = sums.Slice((line - 1) * Nodes, Nodes);
            for (int to = line, cell = line * Nodes + to; to < Nodes; to++, cell++)
            {
                for (int from = line == 1 ? 0 : to - 1; from >= line - 1 && Width(from, to) <= mostCost; from--)
                {
                    long cost = Cost(from, to);
                    if (before[from] != Unreached && cost <= mostCost && before[from] + cost * cost < sums[cell])
                        (sums[cell], parents[cell]) = (before[from] + cost * cost, from);
                }
            }
        }
    }
}
