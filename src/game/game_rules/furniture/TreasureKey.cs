namespace Lanternloft.GameRules;

/// <summary>Names a treasure, such as Rock:2.</summary>
public readonly record struct TreasureKey(CatType CatType, TreasureIndex Index)
{
    const int PerCat = 100;

    public static TreasureKey Unflat(ushort flat) => new((CatType)(flat / PerCat), (TreasureIndex)(flat % PerCat));
    public ushort Flat() => (ushort)(CatType.Val() * PerCat + Index.Val());

    public override int GetHashCode() => Flat();
    public override string ToString() => $"{CatType}:{Index.Str()}";
}
