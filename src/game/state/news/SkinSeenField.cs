namespace Lanternloft.State;

/// <summary>The skins of one kind that the player has seen on offer, and how many skins the game had by then.</summary>
/// <param name="Packed">A bit for each skin key, and <see cref="Covered"/> in the top byte.</param>
public readonly record struct SkinSeenField(ulong Packed)
{
    const int Capacity = 56;

    public BitField64 Seen => new(Packed & Below(Capacity));
    public int Covered => (int)(Packed >> Capacity);

    public static void Guard(BitField64 skins)
    {
        if (skins.GetValue() > Below(Capacity)) throw PastCapacity(nameof(skins));
    }

    /// <summary>Takes in the keys that an update has added. Only for these does <paramref name="seenNow"/> count.</summary>
    public SkinSeenField Grow(int count, BitField64 seenNow)
    {
        if (count > Capacity) throw PastCapacity(nameof(count));
        if (Covered >= count) return this;

        ulong added = Below(count) & ~Below(Covered);
        return new((ulong)count << Capacity | Seen.GetValue() | seenNow.GetValue() & added);
    }

    public SkinSeenField See(BitField64 skins)
    {
        Guard(skins);
        return new(Packed | skins.GetValue());
    }

    public override string ToString() => $"covered={Covered}, seen={Seen.ToStringIndexJoined()}";

    static ulong Below(int bit) => (1ul << bit) - 1;

    static ArgumentOutOfRangeException PastCapacity(string name) => new(name, $"past the field's {Capacity} values");
}
