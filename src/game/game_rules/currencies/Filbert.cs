namespace Lanternloft.GameRules;

/// <summary>A ticket for a music-box puzzle.</summary>
public readonly record struct Filbert(int Value) : ICurrency<Filbert>
{
    int ICurrency<Filbert>.Val => Value;

    public static explicit operator Filbert(int count) => new(count);

    public int CompareTo(Filbert other) => Value.CompareTo(other.Value);
    public override string ToString() => Value.ToString();
}
