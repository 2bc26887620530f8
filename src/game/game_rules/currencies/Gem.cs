namespace Lanternloft.GameRules;

public readonly record struct Gem(int Val) : ICurrency<Gem>
{
    public static readonly Gem Zero = new(0), One = new(1);

    public static explicit operator Gem(int count) => new(count);
    public static explicit operator int(Gem gem) => gem.Val;

    public int CompareTo(Gem other) => Val.CompareTo(other.Val);
    public override string ToString() => Val.ToString();
}
