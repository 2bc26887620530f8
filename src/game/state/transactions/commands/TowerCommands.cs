using Lanternloft.GameRules;

namespace Lanternloft.State;

public sealed record CatAddCommand(CatType CatType, GameDate Date) : Command(CommandType.CatAdd, (int)CatType, Date.Val)
{
    internal override void Check(CommandCheck check)
    {
        check.Need(CatType.IsKnown() && !check.Cats[CatType]);
        check.Cats |= CatType;
    }

    internal override void Apply(UserState user) => user.Data.CatRepo.AddNew(CatType, Date);
}

/// <summary>A relationship never falls, not even when an early mission is completed again.</summary>
public sealed record CatAdvanceRelationshipCommand(CatType CatType, Relationship TargetRelationship)
    : Command(CommandType.CatAdvanceRelationship, (int)CatType, (int)TargetRelationship)
{
    internal override void Check(CommandCheck check) => check.NeedResident(CatType);

    internal override void Apply(UserState user)
    {
        CatModel cat = user.Data.CatRepo[CatType];
        if (TargetRelationship > cat.Relationship) cat.Relationship = TargetRelationship;
    }
}

public sealed record CatMoveCommand(CatType CatType, int Floor) : Command(CommandType.CatMove, (int)CatType, Floor)
{
    internal override void Check(CommandCheck check)
    {
        check.NeedResident(CatType);
        check.Need(Floor >= 0 && Floor < check.Cats.Count);
    }

    internal override void Apply(UserState user) => user.Data.CatRepo.Move(CatType, Floor);
}

public sealed record InteriorAddCommand(InteriorKey InteriorKey) : Command(CommandType.InteriorAdd, InteriorKey.Val)
{
    internal override void Check(CommandCheck check)
    {
        check.NeedResident(InteriorKey.CatType);
        check.Need(InteriorKey.Index.Idx() < Tables.Interior[InteriorKey.CatType].Count);
    }

    internal override void Apply(UserState user) => user.Data.CatRepo[InteriorKey.CatType].InteriorInven.Add(InteriorKey.Index);
}

public sealed record MissionStartCommand(MissionKey MissionKey)
    : Command(CommandType.MissionStart, (int)MissionKey.ToCanonicalKey())
{
    internal override void Check(CommandCheck check)
    {
        check.NeedMission(MissionKey);
        check.NeedResident(MissionKey.Cat);
    }

    internal override void Apply(UserState user) => user.Data.MissionProgress.SetInProgress(MissionKey);
}

public sealed record MissionCompleteCommand(MissionKey MissionKey)
    : Command(CommandType.MissionComplete, (int)MissionKey.ToCanonicalKey())
{
    internal override void Check(CommandCheck check) => check.NeedMission(MissionKey);

    internal override void Apply(UserState user)
    {
        user.Data.MissionProgress.SetToNotInProgress(MissionKey);
        user.Data.MissionResult.SetMissionCompleted(MissionKey);
    }
}

public sealed record ChoreRescheduleCommand(StandardTime StartTime) : Command(CommandType.ChoreReschedule, (int)StartTime.Val)
{
    internal override void Apply(UserState user) => user.Data.ChoreSchedule.Reset(StartTime);
}
