using Lanternloft.GameRules;

namespace Lanternloft.State;

public sealed record PremiumCatGatheringStartCommand(CatType CatType, GameDate StartDate)
    : Command(CommandType.PremiumCatGatheringStart, (int)CatType, StartDate.Val)
{
    internal override void Check(CommandCheck check) => check.Need(CatType.IsPremium());
    internal override void Apply(UserState user) => user.Data.PremiumCatGathering.Start(CatType, StartDate);
}

public sealed record PremiumCatGatheringTokenIncCommand() : Command(CommandType.PremiumCatGatheringTokenInc)
{
    internal override void Apply(UserState user) => user.Data.PremiumCatGathering.AddToken();
}

public sealed record PremiumCatGatheringClearCommand() : Command(CommandType.PremiumCatGatheringClear)
{
    internal override void Apply(UserState user) => user.Data.PremiumCatGathering.Clear();
}

public sealed record PremiumCatEventStartEngagingCommand(CatType CatType)
    : Command(CommandType.PremiumCatEventStartEngaging, (int)CatType)
{
    internal override void Check(CommandCheck check)
    {
        check.Need(CatType.IsPremium());
        check.EngagedCat = CatType;
    }

    internal override void Apply(UserState user) => user.Data.PremiumCatEvent.StartEngage(CatType);
}

public sealed record PremiumCatEventAdvanceStageCommand(CatType CatType, PremiumCatTaskStage Stage)
    : Command(CommandType.PremiumCatEventAdvanceStage, (int)CatType, (int)Stage)
{
    internal override void Check(CommandCheck check) => check.RefuseUnlessEngaged(CatType);

    internal override void Apply(UserState user)
    {
        user.Data.PremiumCatEvent.IsEngaging(CatType, out PremiumCatTaskStage current);
        if (Stage != current + 1) L.E($"Given stage is not the next stage: {Stage.Str()}");
        user.Data.PremiumCatEvent.AdvanceStageOrFinishEvent();
    }
}

public sealed record PremiumCatEventStopEngagingCommand(CatType CatType)
    : Command(CommandType.PremiumCatEventStopEngaging, (int)CatType)
{
    internal override void Check(CommandCheck check)
    {
        check.RefuseUnlessEngaged(CatType);
        check.EngagedCat = null;
    }

    internal override void Apply(UserState user)
    {
        user.Data.PremiumCatEvent.IsEngaging(CatType, out PremiumCatTaskStage current);
        if (!current.OnlyOneTaskLeft()) L.E($"Given stage is not the last stage: {current.Str()}");
        user.Data.PremiumCatEvent.AdvanceStageOrFinishEvent();
    }
}

public sealed record OrgelLevelCompleteCommand(OrgelKey OrgelKey, OrgelLevel Level)
    : Command(CommandType.OrgelLevelComplete, OrgelKey.Flat(), (int)Level)
{
    internal override void Check(CommandCheck check) => check.Need(OrgelKey.IsKnown() && Level <= OrgelLevel.Last);

    internal override void Apply(UserState user)
    {
        user.Data.OrgelEvent[OrgelKey].SetCompleted(Level);
        user.Data.OrgelEvent.LastPlayed = OrgelKey;
    }
}

public sealed record OrgelRewardClaimCommand(OrgelKey OrgelKey, OrgelPhase NewPhase)
    : Command(CommandType.OrgelRewardClaim, OrgelKey.Flat(), (int)NewPhase)
{
    internal override void Check(CommandCheck check) => check.Need(OrgelKey.IsKnown());
    internal override void Apply(UserState user) => user.Data.OrgelEvent[OrgelKey].Phase = NewPhase;
}
