using Lanternloft.GameRules;

namespace Lanternloft.State;

public sealed class AchievementTable(IEnumerable<AchievementInfo> rows) : RowTable<AchievementInfo>(rows)
{
    public static AchievementTable Instance => Tables.Achievement;

    public AchievementInfo this[AchievementKey key] => Data[key.Idx()];

    public int CalculateTotalStampCount() => Data.Sum(row => row.StampCount);

    public bool ShouldReportToPlatform(AchievementKey key) => ShouldReportToPlatform(this[key]);

    /// <summary>The achievements of single rooms and of ascension exist only inside the game.</summary>
    public static bool ShouldReportToPlatform(AchievementInfo info) => info.ConditionType is not (
        AchievementConditionType.BoxInteriorCount
        or AchievementConditionType.AscensionLevelCompleteCount
        or AchievementConditionType.AscensionThemeCrownCount
        or AchievementConditionType.AscensionRosetteCount);
}
