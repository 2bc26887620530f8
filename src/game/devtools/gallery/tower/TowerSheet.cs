using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.UI;
using Lanternloft.Views;

namespace Lanternloft.Devtools;

/// <summary>Every look, as a tower of one floor with three cats on its roof.</summary>
public sealed class TowerSheet : LeafedSheet
{
    const float LobbyZ = 0.46f, RoofZ = 0.85f, MoveInBoxZ = 0.86f, BehindRoof = 0.005f;

    [TemplateField] RoomSpecimen _room = null!;
    [TemplateField] Clickable _swapFloor = null!, _nextStage = null!;
    [TemplateField] Template _moveInBox = null!, _entrance = null!, _catFigure = null!;

    readonly List<SceneObject> _parts = [];
    SceneObject _wrappedFloor = null!;
    Animator _stages = null!;
    int _stage;

    protected override int Count => TowerSkinUtils.Ordered.Count;

    protected override void OnAwake()
    {
        _swapFloor.OnClick += _ => _wrappedFloor.SetActive(!_room.Box!.SetActiveAnd(_wrappedFloor.ActiveSelf));
        _nextStage.OnClick += _ =>
        {
            _stage = (_stage + 1) % 3;
            if (_stage == 0) _stages.Play("State_Hidden");
            else _stages.SetTrigger(_stage == 1 ? "Trigger_Obstruct" : "Trigger_Open");
        };
    }

    protected override string Show(int number)
    {
        foreach (SceneObject part in _parts) part.DestroyNow();
        _parts.Clear();

        TowerSkinKey skin = TowerSkinUtils.Ordered[number];
        TowerSkinCache.Reserve(skin);
        TowerSkinRoofSet roofSet = TowerSkinCache.GetRoofSet(skin)!;
        _room.Window.LookAt(new(0, 12), width: 21);
        _parts.Add(Specimen.Of(roofSet.BGTemplate, _room.Window.Camera.Node));

        SceneObject lobby = Place(TowerSkinCache.GetLobbyTemplate(skin)!, 0, LobbyZ);
        Node door = lobby.Slots<TowerSkin_Base_Lobby_TemplateSlots>().OtherlandEntrance;
        (_stages, _stage) = (Specimen.Of(_entrance, door).Get<Animator>()!, 0);

        ShowFloor(CatUtils.All[number]);
        SeatCats(Place(roofSet.RoofTemplate, TowerGeometry.CalculateRoofWorldY(1), RoofZ), firstCat: number + 1);
        return $"{skin}";
    }

    void ShowFloor(CatType cat)
    {
        float y = TowerGeometry.CalculateBoxWorldY(0);
        _room.Show(BoxDefCache.Get(cat)!);
        _room.Seat(RoomSpecimen.SeatingsOf(_room.Def, Tables.Interior[cat].BuildAllMask())[0]);

        // Here the room takes the place of the move-in box, behind the roof's trim.
        _room.Box!.Add<SortingGroup>().Node.LocalPosition = new(0, y, MoveInBoxZ);
        _wrappedFloor = Place(_moveInBox, y, MoveInBoxZ);
        _wrappedFloor.SetActive(false);
    }

    void SeatCats(SceneObject roof, int firstCat)
    {
        foreach (var (i, anchor) in TowerSkinRoofSet.GetCatAnchors(roof.Node).Index())
        {
            var cat = Obj.Instantiate(_catFigure, anchor).Get<CatFigure>()!;
            cat.Node.LocalPosition = new(0, 0, BehindRoof);
            cat.Show(CatUtils.All[firstCat + i], CatPoseType.Sit);
        }
    }

    SceneObject Place(Template template, float y, float z)
    {
        SceneObject part = Specimen.Of(template, _room.Window.World);
        part.Node.LocalPosition = new(0, y, z);
        _parts.Add(part);
        return part;
    }
}
