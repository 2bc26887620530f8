using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>The grid of all gifts, with the locked ones last.</summary>
public sealed class GiftCollection : Component, IListViewItemFactory<GiftEncycloCell>, IListViewTooltipSource
{
    [TemplateField] ListView _listView = null!;
    [TemplateField] ListViewSelection _selection = null!;

    UserState _user = null!;
    List<(GiftKey Gift, GiftEncycloCell.State State)> _cellData = [];

    public event Action<GiftKey, int>? OnSelectionChanged;

    public static List<(GiftKey Gift, GiftEncycloCell.State State)> BuildCellData(
        GiftUncoverReg uncovered, CatMask owningCats, MissionResultRepo missionResults)
    {
        BitField64 unlocked = GiftSampler.BuildUnlockMask(owningCats, missionResults);
        return
        [
            .. Tables.Gift.OrderBy(gift => StateOf(gift.Key) == GiftEncycloCell.State.Locked).ThenBy(gift => gift.Order)
                .Select(gift => (gift.Key, StateOf(gift.Key))),
        ];

        GiftEncycloCell.State StateOf(GiftKey gift) =>
            uncovered.IsUncovered(gift) ? GiftEncycloCell.State.Uncovered
            : unlocked[gift.Val()] ? GiftEncycloCell.State.Hidden
            : GiftEncycloCell.State.Locked;
    }

    public void FillContent(UserState user)
    {
        _user = user;
        _cellData = BuildCellData(user.Data.GiftUncoverReg, user.Data.CatRepo.Mask, user.Data.MissionResult);
        _listView.Show(_cellData.Count, this);
        _selection.Select(0, notify: false);
    }

    public void BringUpNews()
    {
        int first = _cellData.FindIndex(cell => _user.Pref.GiftNews[cell.Gift]);
        if (first >= 0 && !_listView.IsWhollyInView(first)) _listView.TweenToItem(first);
    }

    /// <summary>The middle of the list stands in for a cell that is not shown.</summary>
    public Vector2 CellWPos(int cellIndex) => (_listView.GetShownItemOrDefault(cellIndex)?.Node ?? Node).Position.AsVector2();

    void IListViewItemFactory<GiftEncycloCell>.Present(GiftEncycloCell cell, int index, bool isNew)
    {
        var (gift, state) = _cellData[index];
        cell.SceneObject.Name = $"Gift{gift}";
        cell.Show(state, GiftSpriteCache.Get(gift), _user.Pref.GiftNews[gift]);
    }

    TextForm IListViewTooltipSource.BlockedTooltip(int index)
    {
        MissionKey mission = Tables.Gift[_cellData[index].Gift].UnlockCondition;
        TowerLevel level = new TowerLevelCalc(_user.Data.MissionResult).EventualLevelAfterComplete(mission);
        return Form(TK(Lines.Common.Unlock_TowerLevel)).Var_TowerLevel(level);
    }

    protected override void OnAwake()
    {
        _selection.OnCellClicked += OnCellClicked;
        _selection.OnSelectionChanged += index => OnSelectionChanged?.Invoke(_cellData[index].Gift, index);
    }

    void OnCellClicked(int cellIndex)
    {
        if (_cellData[cellIndex].State == GiftEncycloCell.State.Locked) return;

        SfxPlayer.LoadAndPlay(Address.Sfx_ButtonClick);
        Taptic.Selection();
    }
}
