namespace Lanternloft.GameRules;

/// <summary>Names a piece of furniture, such as Rock:05.</summary>
public readonly record struct InteriorKey(ushort Val)
{
    const int PerCat = 100;

    /// <summary>The first thing a player buys.</summary>
    public static readonly InteriorKey Tutorial = new(CatType.Normal, InteriorIndex.First);

    public InteriorKey(CatType cat, InteriorIndex index) : this((ushort)(cat.Val() * PerCat + index.Val())) { }

    public CatType CatType => (CatType)(Val / PerCat);
    public InteriorIndex Index => (InteriorIndex)(Val % PerCat);

    public static explicit operator ushort(InteriorKey key) => key.Val;
    public static explicit operator InteriorKey(ushort value) => new(value);

    public void Deconstruct(out CatType cat, out InteriorIndex index) => (cat, index) = (CatType, Index);
    public override string ToString() => $"{CatType}:{Index.D2()}";
}
