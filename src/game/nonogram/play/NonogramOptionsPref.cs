using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Nonogram;

public static class NonogramOptionsPref
{
    /// <summary>The board options as the player has set them now. A play's locks may still overrule some.</summary>
    public static NonogramOptions NonogramOptions(this UserPref pref) => new(
        AutoLineX: pref.NonogramAutoLaneX.Value,
        SmartClueCompletion: pref.NonogramSmartClueCompletion.Value,
        SolvableLines: pref.NonogramSolvableLines.Value,
        TouchDragConfirms: pref.NonogramTouchDragConfirm.Value,
        ModeTint: pref.NonogramModeTint.Value,
        Markers: pref.NonogramMarkers.Value,
        PinchZoom: pref.NonogramPinchZoom.Value);
}
