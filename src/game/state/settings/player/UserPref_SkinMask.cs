using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>The skins of one kind that wear a "new" mark until they are first selected.</summary>
public abstract class UserPref_SkinMask<TKey> where TKey : struct, Enum
{
    protected abstract BitField64 Bits { get; set; }

    public static implicit operator BitField64(UserPref_SkinMask<TKey> mask) => mask.Bits;

    public bool Any() => Bits.Any();
    public void On(TKey skin) => Bits |= BitField64.Single(skin.S32());

    /// <returns>Whether it was marked.</returns>
    public bool TryOff(TKey skin)
    {
        bool wasOn = Bits[skin.S32()];
        Bits -= BitField64.Single(skin.S32());
        return wasOn;
    }
}

public sealed class UserPref_TowerSkinMask(PrefU32 cell) : UserPref_SkinMask<TowerSkinKey>
{
    protected override BitField64 Bits { get => new(cell.Value); set => cell.Value = (uint)value.GetValue(); }
}

public sealed class UserPref_NonogramSkinMask(PrefU64 cell) : UserPref_SkinMask<NonogramSkinKey>
{
    protected override BitField64 Bits { get => new(cell.Value); set => cell.Value = value.GetValue(); }
}

public sealed class UserPref_SkinSeen(PrefU64 cell)
{
    public SkinSeenField Get() => new(cell.Value);

    public void Set(SkinSeenField seen)
    {
        if (seen != Get()) cell.Value = seen.Packed;
    }
}
