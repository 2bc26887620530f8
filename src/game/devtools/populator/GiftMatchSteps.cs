using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.GameSetup;

/// <summary>The first of the gifts that the cat loves is found, and waits in the album as news.</summary>
public sealed record FavouriteFound(CatType Type) : Step
{
    public override Verdict Holds(UserData user, UserPref pref) =>
        Verdict.Of(user.GiftUncoverReg.IsUncovered(First().Gift, First().Match), $"{Type}'s first favourite isn't found");

    protected internal override void Apply(Populator populator)
    {
        (GiftKey gift, byte match) = First();
        GiftUncoverReg found = populator.User.GiftUncoverReg;
        found.SetUncovered(gift);
        if (!found.IsUncovered(gift, match)) found.AddMatch(gift, match);
        populator.WritePref(pref => pref.GiftMatchNews.AddUnique(Type, gift));
    }

    (GiftKey Gift, byte Match) First()
    {
        foreach (GiftInfo gift in Tables.Gift)
            if (gift.TryGetMatchIndex(Type, out byte match)) return (gift.Key, match);
        throw new InvalidOperationException($"{Type} loves no gift.");
    }
}
