using System.Collections;

namespace Lanternloft.GameRules;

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
