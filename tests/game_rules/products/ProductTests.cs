using Lanternloft.GameRules;
using static Lanternloft.GameRules.IAPProductType;

namespace Lanternloft.Tests.GameRules;

public class ProductTests
{
    [Fact]
    public void Every_product_is_found_by_exactly_its_id()
    {
        Assert.All(Enum.GetValues<IAPProductType>(), product =>
        {
            string id = product.ToProductId();
            Assert.Equal($"ll{product}".Replace("_", ""), id.Replace("_", ""), ignoreCase: true);
            Assert.Equal((true, product), (IAPProductUtils.TryParseProductType(id, out var parsed), parsed));
            Assert.False(IAPProductUtils.TryParseProductType(id.ToUpperInvariant(), out _));
        });
    }

    [Theory]
    [InlineData(PencilT4, 650, false, "0:0")]
    [InlineData(RemoveBannerAds, 80, true, "Tower:2")]
    [InlineData(InfinitePencil, 0, false, "Nonogram:22")]
    [InlineData(PremiumCat_Shark, 0, true, "0:0")]
    public void A_product_grants_pencils_and_perhaps_a_skin(IAPProductType product, int pencils, bool isForGood, string skin)
    {
        product.BundledSkin(out SkinKey bundled);

        Assert.Equal(
            (pencils, isForGood, skin), (product.GetReward().TotalPencil.Value, product.IsNonConsumable(), $"{bundled}"));
    }

    [Fact]
    public void Each_premium_cat_has_a_product_and_a_tower_skin_of_its_own()
    {
        Assert.All(CatUtils.PremiumMask, cat =>
        {
            Assert.Equal($"PremiumCat_{cat}", cat.GetPremiumCatProductType().ToString());
            Assert.Equal((true, cat), (cat.PremiumCatTowerSkinReward().IsPremiumCatReward(out CatType owner), owner));
        });
        Assert.Throws<ArgumentOutOfRangeException>(() => CatType.Rock.GetPremiumCatProductType());
    }
}
