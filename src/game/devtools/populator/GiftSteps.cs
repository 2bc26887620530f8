using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.GameSetup;

/// <summary>The gift has been given to the first cat who loves it. With gift 0, the shop's scene and tutorial are over.</summary>
public sealed record GiftGiven(int Gift) : Step
{
    GiftKey Key => (GiftKey)Gift;

    public override Verdict CanApply(UserData user, UserPref pref) =>
        Verdict.Of(Gift >= 0 && Gift < Tables.Gift.Count, $"there is no gift {Gift}");

    public override Verdict Holds(UserData user, UserPref pref) =>
        Verdict.Of(user.GiftUncoverReg.IsUncovered(Key), $"gift {Gift} was never given");

    protected internal override void Apply(Populator populator)
    {
        populator.User.GiftUncoverReg.ForceSet(Key, matchMask: 1);
        populator.User.Statistics.GiftGave++;
    }
}
