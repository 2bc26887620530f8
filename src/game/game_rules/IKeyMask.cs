using System.Collections;

namespace Lanternloft.GameRules;

/// <summary>A set of byte-sized keys in one word. Bit n stands for the key with the value n.</summary>
public interface IKeyMask<TKey> : IEnumerable<TKey> where TKey : struct, Enum
{
    new BitKeyEnumerator<TKey> GetEnumerator();

    IEnumerator<TKey> IEnumerable<TKey>.GetEnumerator() => GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
