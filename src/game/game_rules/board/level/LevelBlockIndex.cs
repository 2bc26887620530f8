namespace Lanternloft.GameRules;

/// <summary>A clue block's place in <see cref="LevelBlocks"/>.</summary>
public readonly record struct LevelBlockIndex(ushort Val)
{
    public static implicit operator int(LevelBlockIndex index) => index.Val;

    public static explicit operator LevelBlockIndex(int number) => new((ushort)number);
}
