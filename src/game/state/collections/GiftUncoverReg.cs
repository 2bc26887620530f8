using Google.FlatBuffers;
using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>The gifts that the player has uncovered, each with a bit for every cat it was found to suit.</summary>
public sealed class GiftUncoverReg
{
    readonly SortedList<GiftKey, byte> _matches = [];

    /// <summary>The found matches; none for a hidden gift.</summary>
    public BitField32 this[GiftKey key] => new(_matches.GetValueOrDefault(key));

    public static GiftUncoverReg Create(UserDataRoot root)
    {
        var registry = new GiftUncoverReg();
        foreach (var (key, matchMask) in root.GiftUncoverModel) registry.ForceSet((GiftKey)key, matchMask);
        return registry;
    }

    public int Flat(FlatBufferBuilder b)
    {
        Span<GiftUncoverModelV13> gifts = stackalloc GiftUncoverModelV13[_matches.Count];
        for (int i = 0; i < gifts.Length; i++) gifts[i] = new((byte)_matches.GetKeyAtIndex(i), _matches.GetValueAtIndex(i));
        return b.PutStructs<GiftUncoverModelV13>(gifts);
    }

    public bool HasProgressBeyond(GiftUncoverReg other) => CountFoundMatches() > other.CountFoundMatches();

    public bool Any() => _matches.Count > 0;
    public int CountUncovered() => _matches.Count;
    public int CountFoundMatches() => _matches.Values.Sum(mask => byte.PopCount(mask));

    public bool IsUncovered(GiftKey key) => _matches.ContainsKey(key);
    public bool IsHidden(GiftKey key) => !IsUncovered(key);
    public bool IsUncovered(GiftKey key, byte matchIndex) => this[key][matchIndex];
    public bool TryGetMask(GiftKey key, out byte matchMask) => _matches.TryGetValue(key, out matchMask);

    public void SetUncovered(GiftKey key) => _matches.TryAdd(key, (byte)0);

    public void AddMatch(GiftKey giftKey, byte matchIndex)
    {
        if (!TryGetMask(giftKey, out byte mask)) L.E($"Gift is not uncovered yet: {giftKey}");
        if (IsUncovered(giftKey, matchIndex)) L.E($"Gift match is already uncovered: {giftKey}, {matchIndex}");
        ForceSet(giftKey, (byte)(mask | 1 << matchIndex));
    }

    public void ForceSet(GiftKey key, byte matchMask) => _matches[key] = matchMask;
    public void Remove(GiftKey key) => _matches.Remove(key);
    public void Clear() => _matches.Clear();
}
