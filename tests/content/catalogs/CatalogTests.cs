using Lanternloft.Content;
using Lanternloft.GameRules;

namespace Lanternloft.Tests.Content;

[Collection(typeof(SharedState))]
public class CatalogTests
{
    [Fact]
    public void Keys_lead_to_the_art_of_their_own_name()
    {
        Assert.All(TowerSkinUtils.All, skin => Assert.Equal($"Tower{skin}Icon", SkinIconHolder.Load(skin)?.Name));
        Assert.All(CatUtils.All, cat => Assert.Equal($"Medal_{cat}", FriendMedalLoader.Load(cat)?.Name));
        Assert.Equal("DiverStickers", AlbumStickers.LoadPremiumCatStickers(CatType.Diver)?.Name);
        Assert.Equal("Gift_45", GiftSpriteCache.Get((GiftKey)45)?.Name);
        Assert.Equal("Fx_EarnParticle_RainbowPencil", EarnParticleCatalog.Instance[CurrencyType.RainbowPencil].Name);
    }

    [Fact]
    public void The_words_on_a_premium_cats_ribbons_and_buttons_stand_out()
    {
        foreach (CatType cat in CatUtils.PremiumMask)
        {
            PremiumCatEventAssetCatalog look = PremiumCatEventAssetCatalog.Get(cat)!;
            RewardColorScheme odd = look.RewardColorSchemeOdd, even = look.RewardColorSchemeEven;
            Assert.All(
                [
                    (look.RibbonColorSetA.TextColor, look.RibbonColorSetA.Center),
                    (look.RibbonColorSetB.TextColor, look.RibbonColorSetB.Center),
                    (look.ButtonColorSet.TextColor, look.ButtonColorSet.Center),
                    (odd.Ribbon_Text, odd.Ribbon_Base),
                    (even.Ribbon_Text, even.Ribbon_Base),
                ],
                ((Color Text, Color Ground) words) => Assert.True(Contrast.Of(words.Text, words.Ground) >= 3, $"{cat}: {words}"));
        }
    }

    [Fact]
    public void What_a_catalogue_lacks_is_refused_by_name()
    {
        Assert.Throws<ArgumentOutOfRangeException>(() => EarnParticleCatalog.Instance[CurrencyType.StarCandy]);
        Assert.Equal("Invalid skin kind: 0",
            Assert.Throws<ArgumentException>(() => SkinIconHolder.Load(new SkinKey(0, 0))).Message);
        Assert.EndsWith("Mousy",
            Assert.Throws<InvalidOperationException>(() => NpcPortraitLoader.PortraitFacing(NpcKey.Mousy)).Message);
    }
}
