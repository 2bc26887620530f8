namespace Lanternloft.UI;

public enum RosterEnds : byte { Wrap, Stop }

/// <summary>The items that a popup pages through, and the one that it is at.</summary>
public sealed class Roster<T>(IReadOnlyList<T> items, int index, RosterEnds ends)
{
    public IReadOnlyList<T> Items => items;

    public int Index { get; set; } = index;

    public T Current => items[Index];

    /// <summary>Whether there is anything to page to.</summary>
    public bool Steps => items.Count > 1;

    public bool CanStep(int delta) => ends == RosterEnds.Wrap ? Steps : (uint)(Index + delta) < items.Count;

    /// <summary>Where the ends stop, this may lie outside the list: ask <see cref="CanStep"/> first.</summary>
    public int IndexAt(int delta) =>
        ends == RosterEnds.Wrap ? ((Index + delta) % items.Count + items.Count) % items.Count : Index + delta;

    public void Step(int delta) => Index = IndexAt(delta);
}
