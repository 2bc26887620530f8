using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.Tower;

namespace Lanternloft.Devtools;

/// <summary>A room with its cat.</summary>
public sealed class RoomSpecimen : RoomView
{
    [TemplateField] Template _catFigure = null!;

    CatFigure _cat = null!;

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

    public override void Show(BoxDef def)
    {
        base.Show(def);
        _cat = Obj.Instantiate(_catFigure, Box!.Node).Get<CatFigure>()!;
    }

    public void Seat((TesselAnchorDef Seat, CatPoseType Pose) seating)
    {
        seating.Seat.ConfigureTransform(_cat.Node);
        _cat.Show(Def.CatType, seating.Pose);
    }
}
