using Lanternloft.State;

namespace Lanternloft.GameSetup;

/// <summary>Scripts repeat exactly, so without this every machine of a walk has the same player.</summary>
public sealed record PlayIdAt(int Id) : Step
{
    public override Verdict Holds(UserData user, UserPref pref) =>
        Verdict.Of(user.PlayId == (PlayId)Id, $"the play id is {user.PlayId}");

    protected internal override void Apply(Populator populator) => populator.User.PlayId = (PlayId)Id;
}

/// <summary>So many stars are lit, though their rewards were never paid.</summary>
public sealed record FriendsAt(int Count) : Step
{
    public override Verdict Holds(UserData user, UserPref pref) =>
        Verdict.Of(user.Referral.Count == Count, $"the friends are {user.Referral.Count}");

    protected internal override void Apply(Populator populator)
    {
        populator.User.Referral.Reset();
        for (int friend = 0; friend < Count; friend++) populator.User.Referral.Add((PlayId)friend);
    }
}
