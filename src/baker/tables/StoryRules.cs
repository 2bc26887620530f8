using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Baker;

/// <summary>
/// Checks that missions and furniture fit each other, so that no player is ever asked for what cannot be bought.
/// </summary>
sealed class StoryRules(FurnitureSource furniture, MissionSource missions)
{
    // How far outside its own missions a cat's pieces may unlock, in main missions.
    const int MostBefore = 1, MostAfter = 8;

    public void Check()
    {
        foreach (InteriorInfo piece in furniture.Table)
        {
            CheckUnlock(piece);
            CheckParent(piece);
        }
        foreach (MissionInfo mission in missions.Table)
        {
            CheckReward(mission.Key);
            CheckWish(mission);
        }
        foreach (CatType cat in CatUtils.RegularsOrdered)
            CheckNeighbours(furniture.Table[cat]);

        missions.RowOf(MissionKey.MainFirst).Require(
            missions.Table[MissionKey.MainFirst].IsRequired(InteriorKey.Tutorial.Index),
            $"The first mission must ask for {InteriorKey.Tutorial}, which the tutorial buys.");
    }

    /// <summary>When a mission is completed: its place in the main order, or among its premium cat's. The start is -1.</summary>
    static int Moment(MissionKey? mission) => mission switch
    {
        null => -1,
        { } main when main.IsMain() => (int)MainMissionOrderTable.IndexOf(main),
        { } side => side.Idx.Val(),
    };

    void CheckUnlock(InteriorInfo piece)
    {
        if (piece.Unlock is not { } unlock) return;

        CatType cat = piece.Owner;
        bool isNear = cat.IsPremium()
            ? unlock.Cat == cat
            : unlock.IsMain()
              && Moment(unlock) >= Moment(MissionKey.First(cat)) - MostBefore
              && Moment(unlock) <= Moment(MissionKey.Last(cat)) + MostAfter;
        furniture.RowOf(piece).Require(isNear, $"The piece unlocks with {unlock}, too far from the missions of {cat}.");
    }

    void CheckParent(InteriorInfo piece)
    {
        if (!piece.TryGetParent(out InteriorIndex index)) return;

        InteriorInfo parent = furniture.Table[piece.Owner][index];
        TextRow row = furniture.RowOf(piece);
        row.Require(parent.Parent is null, $"Its parent {Describe(parent)} has a parent of its own.");
        row.Require(Moment(parent.Unlock) <= Moment(piece.Unlock), $"The piece unlocks before its parent {Describe(parent)}.");
    }

    void CheckReward(MissionKey mission)
    {
        int count = furniture.Table.Count(piece => piece.Unlock == mission);
        missions.RowOf(mission).Require(
            count is >= 1 and <= InteriorTable.MaxUnlockPerMission,
            $"{mission} unlocks {count} pieces, but must unlock 1 to {InteriorTable.MaxUnlockPerMission}.");
    }

    void CheckWish(MissionInfo mission)
    {
        TextRow row = missions.RowOf(mission.Key);
        InteriorMask askedSoFar = missions.Table.WholeRequiredInteriors(mission.Key);
        foreach (InteriorIndex index in mission.Reqm)
        {
            InteriorInfo piece = furniture.Table[mission.Cat][index];
            row.Require(
                Moment(piece.Unlock) < Moment(mission.Key), $"{mission} asks for {Describe(piece)}, which is still locked.");
            row.Require(
                piece.Parent is not { } parent || askedSoFar[parent],
                $"{mission} asks for {Describe(piece)}, but nobody has asked for its parent.");
        }
    }

    void CheckNeighbours(CatInteriorTable room) => furniture.RowOf(room[0]).Require(
        room.Select(piece => piece.Unlock?.Cat).OfType<CatType>().Distinct().Count() > 1,
        $"All pieces of {room.CatType} unlock with the missions of one cat; let a neighbour's mission bring some.");

    string Describe(InteriorInfo piece) => $"{piece.Index.Val()} ({furniture.RowOf(piece)["name"]})";
}
