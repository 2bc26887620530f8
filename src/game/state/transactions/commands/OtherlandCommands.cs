using Lanternloft.GameRules;

namespace Lanternloft.State;

public sealed record TotemStateSetCatInProgressCommand(CatType CatType)
    : Command(CommandType.TotemStateSetCatInProgress, (int)CatType)
{
    internal override void Check(CommandCheck check) => check.NeedResident(CatType);
    internal override void Apply(UserState user) => user.Data.TotemState.CatInProgress = CatType;
}

public sealed record TotemStateChangeCatToHappyCommand(CatType CatType)
    : Command(CommandType.TotemStateChangeCatToHappy, (int)CatType)
{
    internal override void Check(CommandCheck check) => check.NeedResident(CatType);

    internal override void Apply(UserState user)
    {
        TotemState totem = user.Data.TotemState;
        if (totem.HappyCats[CatType]) L.E($"The totem mission is already completed: {CatType.Str()}");
        if (totem.CatInProgress == CatType) totem.CatInProgress = null;
        totem.HappyCats.Set(CatType);
    }
}

public sealed record TreasureInvenUnlockCommand(CatType CatType) : Command(CommandType.TreasureInvenUnlock, (int)CatType)
{
    internal override void Check(CommandCheck check) => check.NeedResident(CatType);

    internal override void Apply(UserState user)
    {
        user.Data.CatRepo[CatType].TreasureInven.Unlock();
        user.Pref.TreasureOpenableShown.Unset(CatType);
    }
}

public sealed record TreasureProgressStartCommand(TreasureKey TreasureKey)
    : Command(CommandType.TreasureProgressStart, TreasureKey.Flat())
{
    internal override void Check(CommandCheck check)
    {
        check.NeedResident(TreasureKey.CatType);
        check.Need(!check.Photos[TreasureKey.CatType]);
        check.Photos |= TreasureKey.CatType;
    }

    internal override void Apply(UserState user)
    {
        user.Data.TreasureProgressRepo.Start(TreasureKey.CatType);
        user.Pref.TreasureOpenableShown.Unset(TreasureKey.CatType);
    }
}

public sealed record TreasureProgressAddCommand(TreasureKey TreasureKey)
    : Command(CommandType.TreasureProgressAdd, TreasureKey.Flat())
{
    internal override void Check(CommandCheck check)
    {
        check.Need(check.Photos[TreasureKey.CatType]);
        if (check.Data.TreasureProgressRepo.InProgress(TreasureKey.CatType, out byte pieces)
            && pieces >= TreasureKey.Index.TotalPieceCount())
            check.Refuse($"The photo of {TreasureKey.CatType.Str()} has all its pieces.");
    }

    internal override void Apply(UserState user) => user.Data.TreasureProgressRepo.IncProgress(TreasureKey.CatType);
}

public sealed record TreasureProgressEndCommand(CatType CatType) : Command(CommandType.TreasureProgressEnd, (int)CatType)
{
    internal override void Check(CommandCheck check) => check.Photos -= new CatMask(CatType);
    internal override void Apply(UserState user) => user.Data.TreasureProgressRepo.End(CatType);
}

public sealed record TreasureAddCommand(TreasureKey TreasureKey) : Command(CommandType.TreasureAdd, TreasureKey.Flat())
{
    internal override void Check(CommandCheck check) => check.NeedResident(TreasureKey.CatType);
    internal override void Apply(UserState user) => user.Data.CatRepo[TreasureKey.CatType].TreasureInven.Add(TreasureKey.Index);
}

public sealed record FriendMedalSetCommand(CatType CatType) : Command(CommandType.FriendMedalSet, (int)CatType)
{
    internal override void Check(CommandCheck check) => check.NeedResident(CatType);

    internal override void Apply(UserState user)
    {
        user.Data.CatRepo[CatType].FriendMedalDate = GameDate.Today();
        user.Pref.FriendMedalNews.Set(CatType);
    }
}
