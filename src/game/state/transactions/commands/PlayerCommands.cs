using Lanternloft.GameRules;

namespace Lanternloft.State;

public sealed record FlagSetCommand(FlagKey FlagKey) : Command(CommandType.FlagSet, (int)FlagKey)
{
    internal override void Apply(UserState user) => user.Data.FlagList.Set(FlagKey);
}

public sealed record LastPlayDateUpdateCommand(GameDate Date) : Command(CommandType.LastPlayDateUpdate, Date.Val)
{
    internal override void Apply(UserState user) => user.Data.Statistics.LastPlayDate = Date;
}

public sealed record PlayDaysIncCommand() : Command(CommandType.PlayDaysInc)
{
    internal override void Apply(UserState user) => Statistics.CountUp(ref user.Data.Statistics.PlayDays);
}

public sealed record GiftGaveIncreaseCommand() : Command(CommandType.GiftGaveIncrease)
{
    internal override void Apply(UserState user) => Statistics.CountUp(ref user.Data.Statistics.GiftGave);
}

public sealed record ShinyCellClaimIncCommand() : Command(CommandType.ShinyCellClaimInc)
{
    internal override void Apply(UserState user) => Statistics.CountUp(ref user.Data.Statistics.ShinyCellClaim);
}

public sealed record ReferralAddRefereeCommand(PlayId RefereeId) : Command(CommandType.ReferralAddReferee, (int)RefereeId)
{
    internal override void Check(CommandCheck check)
    {
        check.Need(check.RefereeCount < ReferralModel.MostReferees);
        check.RefereeCount++;
    }

    internal override void Apply(UserState user) => user.Data.Referral.Add(RefereeId);
}

public sealed record PiggyBankAdvanceCommand(byte Amount, GameDate Date)
    : Command(CommandType.PiggyBankAdvance, Amount, Date.Val)
{
    internal override void Apply(UserState user) => user.Data.PiggyBank.Advance(Amount, Date);
}
