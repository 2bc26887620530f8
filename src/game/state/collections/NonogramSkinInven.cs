using Lanternloft.GameRules;

namespace Lanternloft.State;

public sealed class NonogramSkinInven(ulong flat) : SkinInven<NonogramSkinKey>(flat)
{
    public static explicit operator ulong(NonogramSkinInven inven) => inven.Flat();

    public static NonogramSkinInven Newb() => new(1 << (int)NonogramSkinKey.SkyDay);

    public ulong Flat() => Bits;

    public void TryAdd(NonogramSkinMask skins) => AddBits(skins.GetValue());

    public bool HasPremiumSkin() => Has(NonogramSkinKey.CherryBlossom);
}
