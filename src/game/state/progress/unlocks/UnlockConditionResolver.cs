using Lanternloft.GameRules;

namespace Lanternloft.State;

public sealed class UnlockConditionResolver(TowerLevelCalc levelCalc)
{
    public UnlockCondition ResolveUnlockCondition(CatType cat) => cat.IsPremium()
        ? UnlockCondition.IAP()
        : UnlockCondition.TowerLevel(levelCalc.EventualLevelAfterComplete(Tables.CatUnlock.GetMissionToCompleteForUnlock(cat)));

    public TowerLevel LevelAfter(MissionKey mainMission) => levelCalc.EventualLevelAfterComplete(mainMission);
}
