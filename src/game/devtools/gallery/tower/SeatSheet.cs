using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Text;

namespace Lanternloft.Devtools;

/// <summary>A room's cat on each of its seats, in each pose that the seat allows.</summary>
public sealed class SeatSheet : LeafedSheet
{
    const float ViewWidth = 5.8f;

    static readonly Vector2 _aboveSeat = new(0, 0.8f);

    [TemplateField] SceneObject _card = null!;
    [TemplateField] Node _grid = null!;

    protected override int Count => CatUtils.All.Count;

    protected override string Show(int number)
    {
        BoxDef def = BoxDefCache.Get(CatUtils.All[number])!;
        _grid.DestroyAllChildren();
        foreach (var (seat, pose) in RoomSpecimen.SeatingsOf(def, Tables.Interior[def.CatType].BuildAllMask()))
        {
            var room = _card.ShownCopy(_grid).Get<RoomSpecimen>()!;
            room.Show(def);
            room.Seat((seat, pose));
            room.Window.LookAt(seat.Position.AsVector2() + _aboveSeat, ViewWidth);

            InteriorIndex piece = def.CatAnchors.GetInteriorIndexOfAnchor(seat.Index);
            room.SceneObject.GetDown<LText>()!.SetLiteral($"{def.CatType} {piece.Idx()} {pose}");
        }
        return $"Seats of {def.CatType}";
    }
}
