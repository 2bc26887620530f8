using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Tower;
using Lanternloft.World;

namespace Lanternloft.Features;

/// <summary>Puts a gold heart over each cat that is a close friend and has all its furniture.</summary>
public sealed class CatRelationshipMaxBubbleDaemon
{
    readonly CatRepo _catRepo;
    readonly CatBubbleManager _bubbleManager;

    public CatRelationshipMaxBubbleDaemon(
        CatRepo catRepo, CatBubbleManager bubbleManager, TransactionNotifier notifier, GameEventBus eventBus)
    {
        (_catRepo, _bubbleManager) = (catRepo, bubbleManager);
        foreach (CatModel cat in catRepo) Refresh(cat.Type);

        notifier.SubscribeCommand(
            this, CommandType.InteriorAdd, command => Refresh(((InteriorAddCommand)command).InteriorKey.CatType));
        notifier.SubscribeCommand(
            this, CommandType.CatAdvanceRelationship, command => Refresh(((CatAdvanceRelationshipCommand)command).CatType));
        eventBus.OnAfterCatMoveIn += Refresh;
    }

    void Refresh(CatType cat)
    {
        CatModel model = _catRepo[cat];
        bool isDue = model.Relationship == Relationship.Fourth && model.InteriorInven.Count >= Tables.Interior[cat].Count;
        if (isDue && _bubbleManager.NotReserved(cat, CatBubbleUsage.CatRelationshipMax))
            _bubbleManager.Reserve(cat, CatBubbleUsage.CatRelationshipMax);
    }
}
