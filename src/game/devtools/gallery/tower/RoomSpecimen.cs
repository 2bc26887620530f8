using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.Tower;

namespace Lanternloft.Devtools;

/// <summary>A room and its cat in the <see cref="WorldWindow"/> beside it.</summary>
public sealed class RoomSpecimen : Component
{
    [TemplateField] BoxFactory _factory = null!;
    [TemplateField] Template _catFigure = null!;

    Node[] _interiors = [], _treasures = [];
    CatFigure _cat = null!;

    public WorldWindow Window => field ??= SceneObject.Get<WorldWindow>()!;

    public BoxDef Def { get; private set; } = null!;

    public SceneObject? Box { get; private set; }

    /// <summary>Each seat of the pieces in each of its poses; the bare floor if they have none.</summary>
    public static (TesselAnchorDef Seat, CatPoseType Pose)[] SeatingsOf(BoxDef def, InteriorMask pieces)
    {
        TesselAnchorCollection anchors = def.CatAnchors;
        TesselAnchorDef[] seats = [.. anchors.Anchors[..^1].Where(seat => pieces[anchors.GetInteriorIndexOfAnchor(seat.Index)])];
        return
        [
            .. from seat in seats is [] ? anchors.Anchors[^1..] : seats
               from pose in seat.PossiblePoses.ToBitField()
               select (seat, (CatPoseType)pose),
        ];
    }

    /// <summary>It is fully furnished to begin with.</summary>
    public void Show(BoxDef def)
    {
        Box?.DestroyNow();
        Def = def;
        Box = _factory.InstantiateInactive(def, Window.World, out _interiors, out _treasures, out _);
        Box.SetActive(true);
        _cat = Obj.Instantiate(_catFigure, Box.Node).Get<CatFigure>()!;
        Furnish(new(uint.MaxValue), TreasureIndexUtils.Count);
    }

    public void Furnish(InteriorMask pieces, int treasures)
    {
        foreach (var (i, piece) in _interiors.Index()) piece.SetGOActive(pieces[(InteriorIndex)i]);
        foreach (var (i, treasure) in _treasures.Index()) treasure.SetGOActive(i < treasures);
    }

    public void Seat((TesselAnchorDef Seat, CatPoseType Pose) seating)
    {
        seating.Seat.ConfigureTransform(_cat.Node);
        _cat.Show(Def.CatType, seating.Pose);
    }
}
