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

/// <summary>A cat's cabinet is open and holds so many treasures. With the third it has its medal.</summary>
public sealed record Treasures(CatType Type, int Claimed) : Step
{
    public override Verdict CanApply(UserData user, UserPref pref) => Verdict.All(
        Verdict.Of(user.CatRepo.Has(Type), $"{Type} isn't owned"),
        Verdict.Of(Claimed is >= 0 and <= TreasureInven.MostTreasures, "a cat has three treasures"));

    public override Verdict Holds(UserData user, UserPref pref) => Verdict.Of(
        user.CatRepo.TryGet(Type, out CatModel? cat) && cat.TreasureInven.Flat() == Claimed,
        $"{Type} hasn't {Claimed} treasures");

    protected internal override void Apply(Populator populator)
    {
        CatModel cat = populator.User.CatRepo[Type];
        cat.TreasureInven.ForceUnlock((byte)Claimed);
        cat.FriendMedalDate = AllCollected.HasAllTreasures(cat) ? GameDate.Today() : null;
        populator.User.TreasureProgressRepo.End(Type);
    }
}

/// <summary>The photo of that treasure, counted from 0, has so many pieces.</summary>
public sealed record Photo(CatType Type, int Treasure, int Pieces) : Step
{
    public override IEnumerable<Step> Requires => [new Treasures(Type, Treasure)];

    public override Verdict CanApply(UserData user, UserPref pref) => Verdict.Of(
        Treasure is >= 0 and < TreasureIndexUtils.Count && Pieces >= 0 && Pieces <= ((TreasureIndex)Treasure).TotalPieceCount(),
        "a cat's photos have 9, 16 and 25 pieces");

    public override Verdict Holds(UserData user, UserPref pref) => Verdict.All(
        new Treasures(Type, Treasure).Holds(user, pref),
        Verdict.Of(user.TreasureProgressRepo.InProgress(Type, out byte placed) && placed == Pieces,
            $"{Type}'s photo hasn't {Pieces} pieces"));

    protected internal override void Apply(Populator populator) =>
        populator.User.TreasureProgressRepo.ForceSetProgress(Type, (byte)Pieces);
}
