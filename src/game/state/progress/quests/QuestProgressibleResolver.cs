using Lanternloft.GameRules;

namespace Lanternloft.State;

public enum QuestProgressibleType : byte { MissionRequirement = 0, NewCat = 1 }

/// <summary>Tells whether the gold in hand would take the player a step further at home.</summary>
public interface IQuestProgressibleResolver
{
    bool Resolve(out QuestProgressibleType progressibleType);

    /// <summary>The cat who wishes for something affordable. A side mission comes before the main one.</summary>
    CatType? ResolveMissionRequesterOfAffordableRequirement();
}

public sealed class QuestProgressibleResolver(QuestManager questManager, UserData user) : IQuestProgressibleResolver
{
    public bool Resolve(out QuestProgressibleType progressibleType)
    {
        progressibleType = QuestProgressibleType.MissionRequirement;
        if (ResolveMissionRequesterOfAffordableRequirement() is not null) return true;
        if (!IsNewCatProgressible()) return false;

        progressibleType = QuestProgressibleType.NewCat;
        return true;
    }

    public CatType? ResolveMissionRequesterOfAffordableRequirement() =>
        IsInProgressMissionHasAnyAffordableRequirement(questManager.SideMissionProvider, out MissionKey mission)
        || IsInProgressMissionHasAnyAffordableRequirement(questManager.MainQuestProvider, out mission)
            ? mission.Cat
            : null;

    bool IsInProgressMissionHasAnyAffordableRequirement(IMissionProvider missionProvider, out MissionKey missionKey)
    {
        if (!missionProvider.TryGetInProgressMissionKey(out missionKey)) return false;

        CatInteriorTable table = Tables.Interior[missionKey.Cat];
        InteriorMask wanted = questManager.MissionProgressProvider.GetInteriorsToCollect(missionKey);
        InteriorMask onSale = wanted & InteriorAvailabilityResolver.Resolve(
            user.CatRepo[missionKey.Cat].InteriorInven, user.MissionResult, forceUnlocked: wanted, table).Purchasable;
        return onSale.Any() && user.Wallet.Affordable(table.GetLowestPrice(onSale));
    }

    bool IsNewCatProgressible() =>
        questManager.MainQuestProvider.TryResolveQuestKey(out QuestKey quest) && quest.IsNewCat(out CatType cat)
        && user.Wallet.Affordable(Tables.CatUnlock.GetCatUnlockingPrice(cat) ?? Gold.Zero);
}
