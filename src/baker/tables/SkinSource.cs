using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Baker;

static class SkinSource
{
    public static NonogramSkinTable ReadBoardSkins(BakeContext context) => new(
        from skin in TableStep.Read(context, "board_skins").KeyedBy("skin", NonogramSkinUtils.All)
        let offer = ReadOffer(skin.Key, skin.Row)
        select new NonogramSkinInfo(skin.Key, offer.Condition, offer.Price));

    public static TowerSkinTable ReadTowerSkins(BakeContext context) => new(
        from skin in TableStep.Read(context, "tower_skins").KeyedBy("skin", TowerSkinUtils.All)
        let offer = ReadOffer(skin.Key, skin.Row)
        select new TowerSkinInfo(skin.Key, offer.Condition, offer.Price));

    static (SkinUnlockCondition Condition, Gold Price) ReadOffer(SkinKey skin, TextRow row)
    {
        SkinUnlockCondition condition = ReadCondition(row);
        var price = new Gold(row.Number("price", 0, CurrencyMath.Cap));

        row.Require(price.GT0 == condition.IsCatCount(out _), "A skin has a price exactly when a number of cats unlocks it.");
        if (condition.IsPremiumCatEvent(out CatType cat))
            row.Require(Brings(cat, skin), $"{cat} does not bring this skin.");
        if (condition.IsIAP)
            row.Require(IAPProductUtils.All.Any(product => Brings(product, skin)), "No product brings this skin.");
        return (condition, price);
    }

    static SkinUnlockCondition ReadCondition(TextRow row) => row["unlock"].Split(' ') switch
    {
        [nameof(SkinUnlockConditionType.CatCount), .. var count] =>
            SkinUnlockCondition.CreateCatCount((byte)row.Number("cat count", string.Join(' ', count), 1, CatUtils.All.Count)),
        [nameof(SkinUnlockConditionType.PremiumCatEvent), .. var cat] =>
            SkinUnlockCondition.CreatePremiumCatEvent(row.Name<CatType>("cat", string.Join(' ', cat))),
        _ => new(row.Name<SkinUnlockConditionType>("unlock")),
    };

    static bool Brings(CatType cat, SkinKey skin) =>
        cat.IsPremium() && (skin == cat.PremiumCatNonogramSkinReward() || skin == cat.PremiumCatTowerSkinReward());

    static bool Brings(IAPProductType product, SkinKey skin) => product.BundledSkin(out SkinKey bundled) && bundled == skin;
}
