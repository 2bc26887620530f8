namespace Lanternloft.UI;

/// <summary>Every tune of the game, as assets/sound/bank.txt lists them.</summary>
public static class BgmBankTable
{
    /// <summary>In the order of their keys.</summary>
    public static IReadOnlyList<BgmTune> All => SoundBank.Shipped.Tunes;

    /// <returns>The place in <see cref="All"/>, or -1.</returns>
    public static int IndexOf(BgmKey key) =>
        Math.Max(-1, SoundBank.Shipped.Tunes.AsSpan().BinarySearch(default(BgmTune) with { Key = key }));

    /// <exception cref="KeyNotFoundException">There is no such tune. For a key from data, use <see cref="TryGet"/>.</exception>
    public static BgmTune Get(BgmKey key) =>
        TryGet(key, out BgmTune tune) ? tune : throw new KeyNotFoundException($"no tune for {key}");

    public static bool TryGet(BgmKey key, out BgmTune tune)
    {
        int index = IndexOf(key);
        tune = index < 0 ? default : All[index];
        return index >= 0;
    }
}
