namespace Lanternloft.GameRules;

/// <summary>The player's choices of how to play.</summary>
/// <param name="AutoLineX">The rest of a complete lane is crossed out.</param>
/// <param name="SmartClueCompletion">A clue number is done once its block is filled, before the player could know.</param>
/// <param name="SolvableLines">Lanes in which logic fills another cell are highlighted.</param>
public readonly record struct NonogramOptions(
    bool AutoLineX,
    bool SmartClueCompletion,
    bool SolvableLines,
    bool TouchDragConfirms,
    bool ModeTint,
    bool Markers,
    bool PinchZoom);
