using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>The builders for cats and their missions. Each throws while another transaction is open.</summary>
public static class TransactExtension
{
    public static void ExecuteMissionStart(this ITransactor t, MissionKey key) =>
        t.Execute(TransactionType.MissionStart, new MissionStartCommand(key));

    public static void ExecuteMissionComplete(this ITransactor t, MissionKey key, out Pencil reward)
    {
        reward = GameConfig.Mission_Reward_Pencil;
        Relationship target = key.GetRelationshipAfterComplete();
        t.Execute(TransactionType.MissionComplete,
            new MissionCompleteCommand(key),
            target != Relationship.Zero ? new CatAdvanceRelationshipCommand(key.Cat, target) : null,
            new PencilPlusCommand(reward));
    }

    public static void ExecuteCatMovein(this ITransactor t, CatType cat, Gold price = default) =>
        t.Execute(TransactionType.CatMovein,
            price.E0 ? null : new GoldMinusCommand(price),
            new CatAddCommand(cat, GameDate.Today()), new PencilPlusCommand(GameConfig.NewCat_Reward_Pencil));

    public static void ExecuteCatRelationshipToMax(this ITransactor t, CatType cat) =>
        t.Execute(TransactionType.CatRelationshipToMax, new CatAdvanceRelationshipCommand(cat, Relationship.Last));

    public static bool RoomMovable(MissionResultRepo missions, CatType cat) => cat.IsPremium() || missions.IsAllCompleted(cat);

    /// <summary>Books nothing, and costs nothing, when the order is the present one.</summary>
    /// <param name="order">Every cat of the tower, from the base floor up.</param>
    public static void ExecuteCatReorder(
        this ITransactor t, CatRepo repo, MissionResultRepo missions, IReadOnlyList<CatType> order, Gold price)
    {
        List<CatType> floors = [.. repo.Select(cat => cat.Type)];
        CheckOrder(floors, missions, order);

        List<Command> moves = [];
        foreach (var (floor, cat) in order.Index())
        {
            if (floors[floor] == cat) continue;
            if (!floors.Remove(cat)) throw new ArgumentException($"{cat} is not in the tower", nameof(order));

            floors.Insert(floor, cat);
            moves.Add(new CatMoveCommand(cat, floor));
        }

        if (moves.Count > 0) t.Execute(TransactionType.CatReorder, [.. moves, Transact.Pay(price)]);
    }

    static void CheckOrder(List<CatType> floors, MissionResultRepo missions, IReadOnlyList<CatType> order)
    {
        if (order.Count != floors.Count || order.Distinct().Count() != order.Count)
            throw new ArgumentException($"the new order names every cat once: {string.Join(", ", order)}", nameof(order));

        foreach (var (cat, wanted) in floors.Zip(order))
            if (cat != wanted && !RoomMovable(missions, cat))
                throw new ArgumentException($"{cat}'s room is held on its floor by its missions left", nameof(order));
    }
}
