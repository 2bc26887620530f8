namespace Lanternloft.GameRules;

/// <summary>What starting a puzzle costs.</summary>
public readonly record struct Pencil(int Value) : ICurrency<Pencil>
{
    public static readonly Pencil Zero = new(0), One = new(1), Two = new(2);

    int ICurrency<Pencil>.Val => Value;

    public static explicit operator Pencil(int count) => new(count);
    public static explicit operator int(Pencil pencil) => pencil.Value;

    public int CompareTo(Pencil other) => Value.CompareTo(other.Value);
    public override string ToString() => Value.ToString();
}
