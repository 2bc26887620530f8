using Lanternloft.GameRules;

namespace Lanternloft.Tower;

/// <summary>What a bubble over a cat is for. Where a cat has several, the first of these stands.</summary>
public enum CatBubbleUsage : byte { SpeechBubble = 1, GiftShopUnlock, MissionAccept, CatRelationshipMax, Chore, MissionReqm }

[Flags]
public enum CatBubbleMask : byte
{
    None = 0,
    SpeechBubble = 1,
    GiftShopUnlock = 2,
    MissionAccept = 4,
    CatRelationshipMax = 8,
    Chore = 16,
    MissionReqm = 32,
    All = 63,
}

/// <summary>What a bubble looks like.</summary>
public enum CatBubbleTemplateType : byte
{
    SpeechBubble, Exclamation, Ellipsis, GoldHeart, Mission_Regular, Mission_Premium, MissionReqm,
}

public static class CatBubbleTypeUtils
{
    public static CatBubbleMask ToMask(this CatBubbleUsage usage) => (CatBubbleMask)(1 << (int)usage - 1);

    public static bool Contains(this CatBubbleMask mask, CatBubbleUsage usage) => (mask & usage.ToMask()) != 0;

    public static CatBubbleTemplateType ToTemplateType(this CatBubbleUsage usage, CatType cat) => usage switch
    {
        CatBubbleUsage.SpeechBubble => CatBubbleTemplateType.SpeechBubble,
        CatBubbleUsage.GiftShopUnlock => CatBubbleTemplateType.Exclamation,
        CatBubbleUsage.MissionAccept when cat.IsRegular() => CatBubbleTemplateType.Mission_Regular,
        CatBubbleUsage.MissionAccept => CatBubbleTemplateType.Mission_Premium,
        CatBubbleUsage.CatRelationshipMax => CatBubbleTemplateType.GoldHeart,
        CatBubbleUsage.Chore => CatBubbleTemplateType.Ellipsis,
        CatBubbleUsage.MissionReqm => CatBubbleTemplateType.MissionReqm,
        _ => throw new ArgumentOutOfRangeException(nameof(usage), usage, "No bubble serves that."),
    };
}
