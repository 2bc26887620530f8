namespace Lanternloft.GameRules;

/// <summary>Names anything that stands in a cat's room: a piece of furniture or a treasure.</summary>
public readonly record struct BoxStuffKey
{
    const byte InteriorKind = 0, TreasureKind = 1;

    readonly byte _kind, _index;

    public BoxStuffKey(CatType cat, byte kind, byte index) => (CatType, _kind, _index) = (cat, kind, index);
    public BoxStuffKey(InteriorKey key) : this(key.CatType, InteriorKind, key.Index.Val()) { }
    public BoxStuffKey(TreasureKey key) : this(key.CatType, TreasureKind, key.Index.Val()) { }

    public CatType CatType { get; }

    public static implicit operator BoxStuffKey(InteriorKey key) => new(key);
    public static implicit operator BoxStuffKey(TreasureKey key) => new(key);

    public int Flat() => CatType.Val() * 10_000 + _kind * 100 + _index;
    public bool IsTreasure() => _kind == TreasureKind;

    public bool AsInterior(out InteriorKey key)
    {
        key = _kind == InteriorKind ? new(CatType, (InteriorIndex)_index) : default;
        return _kind == InteriorKind;
    }

    public bool AsTreasure(out TreasureKey key)
    {
        key = IsTreasure() ? new(CatType, (TreasureIndex)_index) : default;
        return IsTreasure();
    }

    public override int GetHashCode() => Flat();
    public override string ToString() => Flat().ToString("D6");
}
