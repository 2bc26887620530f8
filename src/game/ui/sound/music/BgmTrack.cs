namespace Lanternloft.UI;

/// <summary>A playlist. Every entry is played once, in random order, before any is played again.</summary>
public sealed class BgmTrack : IBgmEntry
{
    const int MostEntries = 64;

    BitField64 _sampleMemory;

    public BgmTrack(Entry[] entries, float intermissionTime)
    {
        if (entries.Length is 0 or > MostEntries)
            throw new ArgumentException($"A playlist holds 1 to {MostEntries} tunes, not {entries.Length}.", nameof(entries));
        (Entries, IntermissionTime) = (entries, intermissionTime);
    }

    public IReadOnlyList<Entry> Entries { get; }

    /// <summary>Seconds of silence between two different entries.</summary>
    public float IntermissionTime { get; }

    public Entry Sample()
    {
        if (_sampleMemory.None()) _sampleMemory = new BitField64(ulong.MaxValue >> (MostEntries - Entries.Count));

        int index = _sampleMemory.Random();
        _sampleMemory.Unset(index);
        return Entries[index];
    }

    public override string ToString() => $"BgmTrack({string.Join(", ", Entries.Select(entry => entry.Tune))})";

    /// <param name="Repeat">How often the tune plays before the next entry.</param>
    public readonly record struct Entry(BgmTune Tune, int Repeat);
}
