using System.Runtime.CompilerServices;
using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>Checks a saved byte before it is used as a key or an index. What cannot be right is logged and left out.</summary>
static class StoredValue
{
    /// <summary>The stored count or enumeration value, cut down to the last one that exists.</summary>
    public static T AtMost<T>(byte stored, T last, [CallerArgumentExpression(nameof(stored))] string name = "") where T : struct
    {
        if (stored <= Unsafe.BitCast<T, byte>(last)) return Unsafe.BitCast<byte, T>(stored);

        L.E($"The save holds {stored} as {name}, which ends at {last}.");
        return last;
    }

    public static bool IsCat(byte stored, out CatType cat) => IsAmong(CatUtils.AllMask, "cat", stored, out cat);

    public static bool IsPremiumCat(byte stored, out CatType cat) =>
        IsAmong(CatUtils.PremiumMask, "premium cat", stored, out cat);

    public static CatType CatOrNone(byte stored) =>
        stored != (byte)CatUtils.NoCat && IsCat(stored, out CatType cat) ? cat : CatUtils.NoCat;

    public static OrgelKey? OrgelKeyOrNone(byte stored)
    {
        if (OrgelKey.UnflatNullable(stored) is not { } key) return null;
        if (key.IsKnown()) return key;

        L.E($"The save names the unknown music box {key}, which is skipped.");
        return null;
    }

    static bool IsAmong(CatMask cats, string kind, byte stored, out CatType cat)
    {
        cat = (CatType)stored;
        if (cat.IsKnown() && cats[cat]) return true;

        L.E($"The save names the unknown {kind} {stored}, which is skipped.");
        return false;
    }
}
