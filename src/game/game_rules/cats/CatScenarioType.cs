namespace Lanternloft.GameRules;

/// <summary>A cat's scenes: its introduction, one for each completed mission, and its finale.</summary>
[Flags]
public enum CatScenarioType : byte { INT = 1, M1 = 2, M2 = 4, M3 = 8, M4 = 16, FIN = 32, M5 = 64 }

public static class CatScenarioTypeUtils
{
    const CatScenarioType EveryCat = CatScenarioType.M5 - 1;

    public static CatScenarioType FromIdx(int idx) => (CatScenarioType)(1 << idx);
    public static byte Val(this CatScenarioType value) => (byte)value;
    public static bool Any(this CatScenarioType value) => value != 0;

    public static CatScenarioType All(CatType cat) => cat == CatType.Normal ? EveryCat | CatScenarioType.M5 : EveryCat;
    public static bool HasScenario(this CatType cat, CatScenarioType type) => (All(cat) & type).Any();

    public static CatScenarioType GetCompleteScenarioType(this MissionSubIndex subIndex) =>
        subIndex == MissionSubIndex._4 ? CatScenarioType.M5 : FromIdx(subIndex.Val() + 1);
}
