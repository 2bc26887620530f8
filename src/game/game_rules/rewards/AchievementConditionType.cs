namespace Lanternloft.GameRules;

/// <summary>What an achievement counts.</summary>
public enum AchievementConditionType : byte
{
    CatCount,
    InteriorCount,
    MissionCompleteCount,
    NonogramNormalLevelCompleteCount,
    NonogramThemeCompleteCount,
    BoxInteriorCount,
    GoldEarn,
    PlayDays,
    NonogramHardLevelCompleteCount,
    NonogramSkinCount,
    TowerSkinCount,
    GiftGiveCount,
    GiftUncoveredMatch,
    TreasurePieceCount,
    TreasureCount,
    OrgelCount,
    OrgelLevelComplete,
    AscensionLevelCompleteCount,
    AscensionThemeCrownCount,
    AscensionRosetteCount,
}

public static class AchievementConditionUtils
{
    /// <summary>Coming back day after day pays pencils; everything else pays gold.</summary>
    public static bool IsRewardGold(this AchievementConditionType conditionType) =>
        conditionType != AchievementConditionType.PlayDays;
}
