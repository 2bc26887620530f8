using Lanternloft.GameRules;

namespace Lanternloft.State;

public sealed class TowerSkinInven(uint flat) : SkinInven<TowerSkinKey>(flat)
{
    public static explicit operator uint(TowerSkinInven inven) => inven.Flat();

    public static TowerSkinInven Newb() => new(1 << (int)TowerSkinKey.Day);

    public uint Flat() => (uint)Bits;

    public void TryAdd(TowerSkinMask skins) => AddBits(skins.GetValue());

    public bool HasPremiumSkin() => Has(TowerSkinKey.Sunset);
    public bool NotHasPremiumSkin() => !HasPremiumSkin();
}
