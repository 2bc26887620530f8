using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>How many of its three treasures a cat has. They are completed in order.</summary>
public sealed class TreasureInven(bool locked, byte count)
{
    public const byte MostTreasures = 3;

    const byte LockedFlat = 255;

    public bool Locked { get; private set; } = locked;
    public bool Unlocked => !Locked;
    public byte Count { get; private set => field = Capped(value); } = Capped(count);

    public static TreasureInven CreateLocked() => new(locked: true, 0);

    public static TreasureInven Unflat(byte flat) => flat == LockedFlat ? CreateLocked() : new(locked: false, flat);

    public byte Flat() => Locked ? LockedFlat : Count;

    public bool Has(TreasureIndex i) => (byte)i < Count;

    /// <summary>The treasure that is being assembled now.</summary>
    public TreasureIndex GetStaged() => (TreasureIndex)Count;

    public int SumPiecesForCompletedTreasures()
    {
        int pieces = 0;
        for (var treasure = TreasureIndex.First; Has(treasure); treasure++) pieces += treasure.TotalPieceCount();
        return pieces;
    }

    public void Unlock() => Locked = false;

    /// <summary>Completes the staged treasure, whichever one is named.</summary>
    public void Add(TreasureIndex _) => Count++;

    public void Merge(TreasureInven other) => (Locked, Count) = (Locked && other.Locked, Math.Max(Count, other.Count));

    public void Reset() => (Locked, Count) = (true, 0);

    public void ForceUnlock(byte count) => (Locked, Count) = (false, count);

    static byte Capped(byte count)
    {
        if (count > MostTreasures) L.E($"A cat has at most {MostTreasures} treasures, not {count}.");
        return Math.Min(count, MostTreasures);
    }
}
