using System.Runtime.CompilerServices;

namespace Lanternloft.UI;

/// <summary>Both clicks of a double click are meant for the panel that the first one hit, and not for what that opened or closed.</summary>
sealed class DoubleClickGuard
{
    const double PairSeconds = 0.5;
    const float ReachPt = GameWindow.PointsPerInch / 25.4f * 3;   // three millimetres

    // The panel is remembered by its hash, since a reference would keep a closed home in memory.
    (double At, Vector2 Place, int Panel) _first = (double.NegativeInfinity, default, 0);

    /// <summary>Whether a press there would be the second of a pair, and hit another panel than the first.</summary>
    public bool IsStray(Vector2 place, UIRaycastHit? hit) =>
        Clocks.UnscaledNow - _first.At < PairSeconds
        && Vector2.Distance(place, _first.Place) <= ReachPt * TouchInputSource.PxPerPt
        && PanelOf(hit) != _first.Panel;

    public void Note(Vector2 place, UIRaycastHit? hit) => _first = (Clocks.UnscaledNow, place, PanelOf(hit));

    static int PanelOf(UIRaycastHit? hit) =>
        hit?.target?.GetUp<PanelFrame>() is { IsEmpty: false } frame ? RuntimeHelpers.GetHashCode(frame.Panel) : 0;
}
