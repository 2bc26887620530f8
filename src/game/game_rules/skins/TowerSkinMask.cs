namespace Lanternloft.GameRules;

/// <summary>A set of tower skins.</summary>
public record struct TowerSkinMask : IKeyMask<TowerSkinKey>
{
    BitField32 _data;

    public TowerSkinMask(uint flat) => _data = new(flat);
    public TowerSkinMask(IEnumerable<TowerSkinKey> keys) : this(keys.Aggregate(0U, (bits, key) => bits | 1U << key.Val())) { }

    public readonly bool this[TowerSkinKey key] => _data[key.Val()];

    public readonly uint GetValue() => _data.GetValue();
    public readonly bool Any() => _data.Any();
    public void Set(TowerSkinKey key) => _data.Set(key.Val());
    public void Unset(TowerSkinKey key) => _data.Unset(key.Val());

    public readonly BitKeyEnumerator<TowerSkinKey> GetEnumerator() => new(GetValue());
    public override readonly string ToString() => this.BracketJoin(',', '[', ']');
}
