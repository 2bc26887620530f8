using Lanternloft.GameRules;
using Lanternloft.Services;

namespace Lanternloft.Features;

static class PremiumCatTelly
{
    public static void Event_PopupOpen(CatType catType, PremiumCatTaskStage stage) =>
        FA.Begin("PremiumCatEvent_Event_PopupOpen").CatType(catType).PremiumCatTaskStage(stage).Log();

    public static void Event_RewardClaimed(PremiumCatTaskStage stage) =>
        FA.Begin("PremiumCatEvent_Event_RewardClaimed").PremiumCatTaskStage(stage).Log();

    public static void Product_PopupOpen(CatType catType)
    {
        FA.Begin("PremiumCatEvent_Product_PopupOpen").CatType(catType).Log();
        AttributionTelly.GameShopEnter();
    }

    public static void Reward_PopupOpen(CatType catType) =>
        FA.Begin("PremiumCatEvent_Reward_PopupOpen").CatType(catType).Log();
}
