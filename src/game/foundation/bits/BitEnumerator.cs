using System.Collections;

namespace Lanternloft.Foundation;

/// <summary>The indices of a word's set bits, in ascending order.</summary>
public struct BitEnumerator(ulong bits) : IEnumerator<int>
{
    ulong _remaining = bits;

    public int Current { get; private set; } = -1;

    readonly object IEnumerator.Current => Current;

    public bool MoveNext()
    {
        if (_remaining == 0) return false;

        Current = BitOperations.TrailingZeroCount(_remaining);
        _remaining &= _remaining - 1;
        return true;
    }

    public void Dispose() => Current = -1;

    readonly void IEnumerator.Reset() => throw new NotSupportedException("Ask the bit field for a new enumerator.");
}
