using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.Tower;
using Lanternloft.World;

namespace Lanternloft.Features;

/// <summary>What the shop reads from the player's state, books in it, and does to the tower while it is open.</summary>
public sealed partial class InteriorShopServant
{
    [Inject] UserData _userData;
    [Inject] ITransactor _transactor;
    [Inject] HomeStore _homeStore;
    [Inject] TowerActor _towerActor;
    [Inject] BoxCoverMgr _boxCoverMgr;
    [Inject] QuestManager _questManager;
    [Inject] UnlockConditionResolver _unlockConditionResolver;
    [Inject] TowerDim _towerDim;
    [Inject] CatActorHideFlag _catActorHideFlag;
    [Inject] BoxStuffOutlineManager _outlines;

    HoldBag? _environment;

    public void SetupEnvironment()
    {
        _environment ??= new();
        _environment.Add(_catActorHideFlag.Hide());
        _environment.Add(_outlines.HideTreasures());
        _environment.Add(_towerDim.Dim());
        _boxCoverMgr.Sync(_towerActor);
    }

    public void SetStageForBox(CatType catType) => _boxCoverMgr.UncoverOnlyOneBox(catType);

    public void TearDownEnvironment()
    {
        _boxCoverMgr.UncoverAllBoxes();
        _environment?.Dispose();
        _environment = null;
    }

    public InteriorCollectionModel BakeInteriorCollectionModel(CatType cat) => InteriorCollectionModel.Bake(
        _userData.CatRepo[cat], _userData, _questManager.GetRequirementForInProgressMission(cat) ?? default);

    /// <summary>What the mission asks for, in the order of its wish list.</summary>
    public List<InteriorModel> BakeMissionRoster(MissionKey missionKey)
    {
        InteriorCollectionModel collection = BakeInteriorCollectionModel(missionKey.Cat);
        List<InteriorInfo> required = [];
        Tables.Interior[missionKey.Cat].GetSorted(Tables.Mission[missionKey].Reqm, required);
        return required.ConvertAll(piece => collection[piece.Key]);
    }

    /// <summary>Why a locked or lacking piece cannot be bought yet.</summary>
    public TextForm GetInteriorLockedBubbleMessage(InteriorModel model) => model.Availability == InteriorAvailability.Lacking
        ? Form(TK(Lines.InteriorShop.Bubble_Locked_Lacking))
            .Var_InteriorName(new(model.CatType, model.InteriorInfo.ForceGetParent()))
        : _unlockConditionResolver.FormatUnlockConditionForInteriorShop(model.InteriorKey);

    /// <summary>Takes the gold and gives the piece in one transaction. A refusal is logged, and changes nothing.</summary>
    public bool BuyInterior(InteriorKey key)
    {
        if (_userData.CatRepo[key.CatType].InteriorInven.Owns(key.Index))
        {
            L.E($"Tried to buy the same interior twice - interior={key}");
            return false;
        }

        // What the screen showed may be out of date, and the transaction checks no price.
        if (!_userData.Wallet.Affordable(Tables.Interior[key].Price) || !_transactor.ExecuteInteriorPurchase(key))
        {
            L.E($"Failed to buy - interior={key}");
            return false;
        }

        _homeStore.NewlyInstalledInteriors.Add(key);
        return true;
    }
}
