using Lanternloft.GameRules;

namespace Lanternloft.Tests.GameRules;

public class SceneryTests
{
    [Fact]
    public void Every_scenery_has_one_row_of_bars_in_order()
    {
        LetterboxScreen[] screens = Enum.GetValues<LetterboxScreen>();

        Assert.Equal(
            [
                .. TowerSkinUtils.All.Select(LetterboxLooks.Of),
                .. NonogramSkinUtils.All.Select(LetterboxLooks.Of),
                LetterboxLooks.Of(screens[0]),
                .. Enum.GetValues<AscensionGrade>()[1..].Select(LetterboxLooks.Of),
                .. screens[1..].Select(LetterboxLooks.Of),
            ],
            LetterboxLooks.All);
        Assert.Throws<ArgumentOutOfRangeException>("key", () => LetterboxLooks.Of((TowerSkinKey)3));
        Assert.Throws<ArgumentOutOfRangeException>("key", () => LetterboxLooks.Of(AscensionGrade.None));
    }

    [Theory]
    [InlineData(-1, 0xC5F2C8)]
    [InlineData(1 / 3f, 0x92E7C9)]
    [InlineData(0.5f, 0x48D9D0)]
    [InlineData(1, 0x05ABD4)]
    public void The_days_bars_run_from_grass_to_sky(float height, uint rgb)
    {
        Color ground = LetterboxLooks.TowerSkin_Day.GroundAt(height);

        Assert.InRange(Vector4.Distance(Color.FromRgb(rgb).ToVector4(), ground.ToVector4()), 0, 0.005f);
    }

    [Theory]
    [InlineData(TowerSkinKey.Sunset, "Home")]
    [InlineData(TowerSkinKey.Space, "Home_Night")]
    [InlineData(TowerSkinKey.Island, "PremiumCat_Shark")]
    [InlineData(TowerSkinKey.Halloween, "Home_Halloween")]
    public void A_skins_own_tune_wins_over_its_cats(TowerSkinKey skin, string tune) =>
        Assert.Equal(NameHash.Of(tune), (uint)BgmKeys.GetDefaultBgm(skin));

    [Fact]
    public void The_selector_lists_every_skin_but_the_hidden_one()
    {
        Assert.Equal(NonogramSkinUtils.All.Where(skin => !skin.IsHidden()), NonogramSkinUtils.Ordered.Order());
        Assert.Equal(TowerSkinUtils.All, TowerSkinUtils.Ordered.Order());
    }
}
