using System.Collections;
using System.Runtime.CompilerServices;

namespace Lanternloft.State;

/// <summary>The skins of one kind that the player owns: one bit for each key.</summary>
public abstract class SkinInven<TKey>(ulong flat) : IEnumerable<TKey> where TKey : struct, Enum
{
    BitField64 _mask = new(flat);

    public int Count => _mask.CountBits;

    protected ulong Bits => _mask.GetValue();

    public bool HasProgressBeyond(SkinInven<TKey> other) => !other._mask.Contains(_mask);

    public bool Has(TKey skinKey) => _mask[BitOf(skinKey)];
    public bool NotHas(TKey skinKey) => !Has(skinKey);

    public void Add(TKey skinKey)
    {
        if (Has(skinKey)) L.E($"Already owned skin: {skinKey}");
        TryAdd(skinKey);
    }

    /// <summary>Adds the skin without complaint if it is owned already.</summary>
    public void TryAdd(TKey skinKey) => _mask.Set(BitOf(skinKey));

    public void Remove(TKey skinKey) => _mask.Unset(BitOf(skinKey));
    public void Clear() => _mask = default;

    public IEnumerator<TKey> GetEnumerator()
    {
        foreach (int bit in _mask) yield return Unsafe.BitCast<byte, TKey>((byte)bit);
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    protected void AddBits(ulong bits) => _mask |= new BitField64(bits);

    static int BitOf(TKey skinKey) => Unsafe.BitCast<TKey, byte>(skinKey);
}
