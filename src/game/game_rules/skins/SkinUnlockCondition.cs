namespace Lanternloft.GameRules;

public enum SkinUnlockConditionType : byte { None, CatCount, IAP, PremiumCatEvent, FriendInvite, Hidden }

/// <summary>How a skin is won. The argument is a number of cats or a premium cat, where the type needs one.</summary>
public readonly record struct SkinUnlockCondition(SkinUnlockConditionType ConditionType, byte Argument = 0)
{
    public bool IsNone => ConditionType == SkinUnlockConditionType.None;
    public bool IsHidden => ConditionType == SkinUnlockConditionType.Hidden;
    public bool IsIAP => ConditionType == SkinUnlockConditionType.IAP;
    public bool IsFriendInvite => ConditionType == SkinUnlockConditionType.FriendInvite;

    public static SkinUnlockCondition CreateCatCount(byte count) => new(SkinUnlockConditionType.CatCount, count);

    public static SkinUnlockCondition CreatePremiumCatEvent(CatType cat) =>
        new(SkinUnlockConditionType.PremiumCatEvent, cat.Val());

    public bool IsCatCount(out int count)
    {
        bool matches = ConditionType == SkinUnlockConditionType.CatCount;
        count = matches ? Argument : 0;
        return matches;
    }

    public bool IsPremiumCatEvent(out CatType cat)
    {
        bool matches = ConditionType == SkinUnlockConditionType.PremiumCatEvent;
        cat = matches ? (CatType)Argument : default;
        return matches;
    }
}

public static class SkinUnlockConditionUtils
{
    public static bool IsIAPOrPremiumCatEvent(this SkinUnlockConditionType type) =>
        type is SkinUnlockConditionType.IAP or SkinUnlockConditionType.PremiumCatEvent;
}
