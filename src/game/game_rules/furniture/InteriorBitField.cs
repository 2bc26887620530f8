namespace Lanternloft.GameRules;

/// <summary>A set of pieces of furniture that knows whose they are.</summary>
public record struct InteriorBitField(CatType CatType, BitField64 BitField = default)
{
    public void Set(InteriorIndex index) => BitField |= BitField64.Single(index.Idx());
    public readonly InteriorIndex Random() => (InteriorIndex)BitField.Random();
    public override readonly string ToString() => BitField.ToString();
}
