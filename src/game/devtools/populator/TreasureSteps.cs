using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.GameSetup;

/// <summary>A cat of the tower has all its furniture.</summary>
public sealed record Furnished(CatType Type) : Step
{
    public override Verdict CanApply(UserData user, UserPref pref) => Verdict.Of(user.CatRepo.Has(Type), $"{Type} isn't owned");

    public override Verdict Holds(UserData user, UserPref pref) => Verdict.Of(
        user.CatRepo.TryGet(Type, out CatModel? cat) && cat.InteriorInven.Owns(Tables.Interior[Type].BuildAllMask()),
        $"{Type} lacks furniture");

    protected internal override void Apply(Populator populator) =>
        populator.User.CatRepo[Type].InteriorInven.Add(Tables.Interior[Type].BuildAllMask());
}

/// <summary>A cat's cabinet is open and holds so many treasures.</summary>
/// <param name="Pieces">Of the next photo, which with -1 has not been started.</param>
public sealed record Treasures(CatType Type, int Claimed, int Pieces = -1) : Step
{
    bool IsFull => Claimed == TreasureInven.MostTreasures;

    public override Verdict CanApply(UserData user, UserPref pref) => Verdict.All(
        Verdict.Of(user.CatRepo.Has(Type), $"{Type} isn't owned"),
        Verdict.Of(
            Claimed is >= 0 and <= TreasureInven.MostTreasures
            && Pieces >= -1 && Pieces <= (IsFull ? -1 : ((TreasureIndex)Claimed).TotalPieceCount()),
            "a cat has three treasures, of 9, 16 and 25 pieces"));

    public override Verdict Holds(UserData user, UserPref pref) => Verdict.Of(
        user.CatRepo.TryGet(Type, out CatModel? cat) && cat.TreasureInven.Flat() == Claimed
        && (user.TreasureProgressRepo.InProgress(Type, out byte placed) ? placed : -1) == Pieces,
        $"{Type}'s treasures are elsewhere");

    protected internal override void Apply(Populator populator)
    {
        CatModel cat = populator.User.CatRepo[Type];
        cat.TreasureInven.ForceUnlock((byte)Claimed);
        cat.FriendMedalDate = IsFull ? GameDate.Today() : null;
        if (Pieces < 0) populator.User.TreasureProgressRepo.End(Type);
        else populator.User.TreasureProgressRepo.ForceSetProgress(Type, (byte)Pieces);
    }
}
