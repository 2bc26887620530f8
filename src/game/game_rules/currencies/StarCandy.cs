namespace Lanternloft.GameRules;

/// <summary>What opening a venue costs.</summary>
public readonly record struct StarCandy(int Val) : ICurrency<StarCandy>
{
    public static readonly StarCandy Zero = new(0);

    public static explicit operator StarCandy(int count) => new(count);

    public int CompareTo(StarCandy other) => Val.CompareTo(other.Val);
    public override string ToString() => Val.ToString();
}
