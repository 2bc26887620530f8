using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>Questions about floors and about all residents together.</summary>
public static class CatRepoUtils
{
    extension(CatRepo repo)
    {
        public CatModel AddNew(CatType cat, GameDate date)
        {
            var model = CatModel.New(cat, date);
            repo.Add(model);
            return model;
        }

        public int GetFloor(CatType cat) => repo.TryIndexOf(cat, out int floor)
            ? floor
            : throw new ArgumentOutOfRangeException(nameof(cat), cat, "The cat does not live in the tower.");

        public bool IsOnBaseFloor(CatType cat) => repo.GetFloor(cat) == 0;
        public bool IsOnTopFloor(CatType cat) => repo.GetFloor(cat) == repo.Count - 1;
        public CatModel FloorUp(CatType cat) => repo[repo.GetFloor(cat) + 1];
        public CatModel FloorDown(CatType cat) => repo[repo.GetFloor(cat) - 1];

        public bool ShowsPremiumCats() => repo.Has(CatType.Nerd);

        public int SumInteriorCount() => repo.Sum(cat => cat.InteriorInven.Count);
        public int SumTreasureCount() => repo.Sum(cat => cat.TreasureInven.Count);
        public int CountFriendMedals() => repo.Count(cat => cat.FriendMedalDate is not null);

        public CatMask SelectCatsWithRelationship(Relationship r) => Between(repo, r, r);
        public CatMask SelectCatsWithRelationshipAtLeast(Relationship r) => Between(repo, r, Relationship.Last);

        public CatType? RandomCatWithRelationshipAtLeast(Relationship r) =>
            repo.SelectCatsWithRelationshipAtLeast(r).TryRandom(out CatType cat) ? cat : null;
    }

    static CatMask Between(CatRepo repo, Relationship least, Relationship most)
    {
        CatMask cats = default;
        foreach (CatModel cat in repo)
            if (cat.Relationship >= least && cat.Relationship <= most) cats.Set(cat.Type);
        return cats;
    }
}
