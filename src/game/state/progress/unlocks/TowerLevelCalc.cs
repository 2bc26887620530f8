using Lanternloft.GameRules;

namespace Lanternloft.State;

public sealed class TowerLevelCalc(MissionResultRepo missionResult)
{
    public TowerLevel GetCurrentLevel() => (TowerLevel)missionResult.TowerLevel;

    /// <summary>The level once this main mission and all before it are completed.</summary>
    public TowerLevel EventualLevelAfterComplete(MainMissionIndex index) =>
        GetCurrentLevel() + (byte)MainMissionOrderTable.Traverse().Take((int)index + 1).Count(missionResult.IsNotCompleted);

    public TowerLevel EventualLevelAfterComplete(MissionKey key) =>
        EventualLevelAfterComplete(MainMissionOrderTable.IndexOf(key));
}
