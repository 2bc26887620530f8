namespace Lanternloft.State;

/// <summary>One kind for each record derived from <see cref="Command"/>. New ones go at the end, up to 63.</summary>
public enum CommandType : ushort
{
    GoldPlus, GoldMinus, GemPlus, GemMinus, HintItemPlus, HintItemUse, PencilPlus, PencilSpend,
    RainbowPencilPlus, RainbowPencilSpend,

    NonogramMainLevelComplete = 10, NonogramMainLevelChange, NonogramAscensionAdvance,
    NonogramThemeRewardSet, NonogramThemeRewardUnset, AscensionXpAdd, AscensionPromote, AscensionOnboardingSet,

    TowerSkinAdd = 18, NonogramSkinAdd,

    CatAdd = 20, CatAdvanceRelationship, CatMove, InteriorAdd, TreasureAdd, MissionStart, MissionComplete,
    TotemStateSetCatInProgress, TotemStateChangeCatToHappy, ChoreReschedule,

    AchievementUpdateStage = 30, FlagSet,

    PremiumCatGatheringStart = 32, PremiumCatGatheringTokenInc, PremiumCatGatheringClear,
    PremiumCatEventStartEngaging, PremiumCatEventStopEngaging, PremiumCatEventAdvanceStage,

    OrgelLevelComplete = 38, OrgelRewardClaim,

    LastPlayDateUpdate = 40, PlayDaysInc, ReferralAddReferee,

    GiftUncover = 43, GiftMatchUncover, GiftSlotAdd, GiftSlotEject, GiftGaveIncrease, ShinyCellClaimInc,

    TreasureInvenUnlock = 49, TreasureProgressStart, TreasureProgressEnd, TreasureProgressAdd, FriendMedalSet,

    PiggyBankAdvance = 54,
}
