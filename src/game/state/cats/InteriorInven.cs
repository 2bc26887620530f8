using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>The furniture that one cat's room owns.</summary>
public sealed class InteriorInven(BitField32 bits = default)
{
    InteriorMask _data = new(bits);

    public int Count => _data.Count;

    public uint Flat() => (uint)_data;
    public InteriorMask GetMask() => _data;

    public bool Owns(InteriorIndex index) => _data[index];
    public bool Owns(InteriorMask interiors) => _data.Includes(interiors);
    public InteriorMask FilterOutOwned(InteriorMask interiors) => interiors - _data;

    public void Add(InteriorMask interiors) => _data |= interiors;

    public void Add(InteriorIndex index)
    {
        if (Owns(index)) L.E($"이미 소유한 가구를 추가하려했습니다: {index}");
        _data.Set(index);
    }

    public void Clear() => _data = default;

    public BitKeyEnumerator<InteriorIndex> GetEnumerator() => _data.GetEnumerator();
}
