namespace Lanternloft.GameRules;

/// <summary>What a venue's furniture costs.</summary>
public readonly record struct VenueCoin(int Val) : ICurrency<VenueCoin>
{
    public static readonly VenueCoin Zero = new(0);

    public static explicit operator VenueCoin(int count) => new(count);

    public int CompareTo(VenueCoin other) => Val.CompareTo(other.Val);
    public override string ToString() => Val.ToString();
}
