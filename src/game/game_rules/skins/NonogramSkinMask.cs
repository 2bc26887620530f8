namespace Lanternloft.GameRules;

/// <summary>A set of board skins.</summary>
public record struct NonogramSkinMask : IKeyMask<NonogramSkinKey>
{
    BitField64 _data;

    public NonogramSkinMask(ulong flat) => _data = new(flat);
    public NonogramSkinMask(IEnumerable<NonogramSkinKey> keys)
        : this(keys.Aggregate(0UL, (bits, key) => bits | 1UL << key.Val())) { }

    public readonly int Count => _data.CountBits;
    public readonly bool this[NonogramSkinKey key] => _data[key.Val()];

    public readonly ulong GetValue() => _data.GetValue();
    public readonly bool Any() => _data.Any();
    public void Set(NonogramSkinKey key) => _data.Set(key.Val());
    public void Unset(NonogramSkinKey key) => _data.Unset(key.Val());

    public readonly BitKeyEnumerator<NonogramSkinKey> GetEnumerator() => new(GetValue());
    public override readonly string ToString() => this.BracketJoin(',', '[', ']');
}
