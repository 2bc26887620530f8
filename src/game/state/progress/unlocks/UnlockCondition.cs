using Lanternloft.GameRules;

namespace Lanternloft.State;

public enum UnlockConditionType : byte { TowerLevel, MissionComplete, IAP }

/// <summary>What stands between the player and a cat.</summary>
public readonly record struct UnlockCondition(UnlockConditionType ConditionType, int Arg1)
{
    public static UnlockCondition TowerLevel(TowerLevel level) => new(UnlockConditionType.TowerLevel, (int)level);
    public static UnlockCondition IAP() => new(UnlockConditionType.IAP, 0);

    public bool IsIAP() => ConditionType == UnlockConditionType.IAP;

    public bool IsTowerLevel(out TowerLevel level)
    {
        bool matches = ConditionType == UnlockConditionType.TowerLevel;
        level = matches ? (TowerLevel)Arg1 : 0;
        return matches;
    }

    public override string ToString() => $"{ConditionType}:{Arg1}";
}
