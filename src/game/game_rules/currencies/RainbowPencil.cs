namespace Lanternloft.GameRules;

/// <summary>What starting an ascension puzzle costs.</summary>
public readonly record struct RainbowPencil(int Val) : ICurrency<RainbowPencil>
{
    public static readonly RainbowPencil Zero = new(0), One = new(1);

    public static explicit operator RainbowPencil(int count) => new(count);

    public int CompareTo(RainbowPencil other) => Val.CompareTo(other.Val);
    public override string ToString() => Val.ToString();
}
