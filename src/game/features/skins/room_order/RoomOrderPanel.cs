using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Text;
using Lanternloft.Tower;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>Fills the list from the player's tower, and books or drops what was changed. Its host does the asking.</summary>
public sealed partial class RoomOrderPanel : Component
{
    [TemplateField] RoomOrderList _list = null!;
    [TemplateField] RoomOrderMiniTower _mini = null!;
    [TemplateField] LText _hint = null!;

    [Inject] UserData _userData;
    [Inject] ITransactor _transactor;
    [Inject] GamePref _gamePref;
    [Inject] TouchManager _touch;
    [Inject] TowerActor _tower;

    CatType[]? _kept;

    /// <summary>A row was put down, perhaps where it was.</summary>
    public event Action? Changed;

    /// <summary>With the cat and its row.</summary>
    public event Action<CatType, RectNode>? PinnedPressed;

    public bool Differs => _kept is not null && !_list.Order.SequenceEqual(_kept);

    public bool Holding => _list.Lifted is not null;

    public void Discard()
    {
        if (_kept is not null) _list.Arrange(_kept);
    }

    /// <summary>Moves the rooms and pays in one transaction. The caller sees to it that the gold is there.</summary>
    public void Keep(Gold price)
    {
        CatType[] order = _list.Order;
        _transactor.ExecuteCatReorder(_userData.CatRepo, _userData.MissionResult, order, price);
        _kept = order;
    }

    protected override void OnStart()
    {
        TowerSkinKey skin = _gamePref.TowerSkin;
        _mini.Dress(TowerSkinCache.GetRoofSet(skin)!, TowerSkinCache.GetLobbyTemplate(skin)!, _tower.BoxFrame);

        CatType[] cats = [.. _userData.CatRepo.Select(cat => cat.Type)];
        _list.Build(cats, LangProvider.Lang.GroundFloor(), IsPinned, _touch);
        _list.SetDown += () => Changed?.Invoke();
        _list.PinnedPressed += row => PinnedPressed?.Invoke(row.Cat, row.Rect!);
        _kept = cats;

        // One room alone has none to change places with.
        if (_list.TopFirst.Count(row => !row.Pinned) < 2) _hint.SetText(TK(Lines.SkinSelector.Label_RoomOrderHint_NoSwap));
    }

    bool IsPinned(CatType cat) => !TransactExtension.RoomMovable(_userData.MissionResult, cat);
}
