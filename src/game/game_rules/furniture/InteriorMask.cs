namespace Lanternloft.GameRules;

/// <summary>A set of one cat's pieces of furniture.</summary>
public record struct InteriorMask(BitField32 Bits) : IKeyMask<InteriorIndex>
{
    /// <summary>How many pieces a room can have.</summary>
    public const int Capacity = 32;

    public InteriorMask(uint flat) : this(new BitField32(flat)) { }
    public InteriorMask(InteriorIndex index) : this(BitField32.Single(index.Idx())) { }

    public readonly byte Count => Bits.CountBits;

    public readonly bool this[InteriorIndex index] => index.Idx() < Capacity && Bits[index.Idx()];

    public static explicit operator uint(InteriorMask mask) => mask.Bits.GetValue();
    public static explicit operator InteriorMask(uint flat) => new(flat);

    public static InteriorMask operator |(InteriorMask mask, InteriorIndex index) => mask | new InteriorMask(index);
    public static InteriorMask operator |(InteriorMask a, InteriorMask b) => new(a.Bits | b.Bits);
    public static InteriorMask operator &(InteriorMask a, InteriorMask b) => new(a.Bits & b.Bits);
    public static InteriorMask operator -(InteriorMask a, InteriorMask b) => new(a.Bits - b.Bits);

    public readonly bool Any() => Bits.Any();
    public readonly bool None() => Bits.None();
    public readonly bool Includes(InteriorMask other) => Bits.Contains(other.Bits);

    /// <summary>An empty set gives 255.</summary>
    public readonly InteriorIndex First() => (InteriorIndex)Bits.LSBIndex;

    /// <summary>An empty set gives 255.</summary>
    public readonly InteriorIndex Random() => (InteriorIndex)Bits.Random();

    public void Set(InteriorIndex index) => this |= index;
    public void Unset(InteriorIndex index) => this -= new InteriorMask(index);
    public void UnsetAll() => this = default;

    public readonly BitKeyEnumerator<InteriorIndex> GetEnumerator() => new((uint)this);
    public override readonly string ToString() => Bits.ToString();
}
