namespace Lanternloft.GameRules;

/// <summary>What puzzles pay and furniture costs.</summary>
public readonly record struct Gold(int Val) : ICurrency<Gold>
{
    public static readonly Gold Zero = new(0), One = new(1);

    public static explicit operator Gold(int count) => new(count);
    public static explicit operator int(Gold gold) => gold.Val;

    public int CompareTo(Gold other) => Val.CompareTo(other.Val);
    public override string ToString() => Val.ToString();
}
