namespace Lanternloft.GameRules;

/// <summary>The options that a level or a mode decides over the player's head.</summary>
/// <param name="SolvableLinesBarred">The mode allows no highlighted lanes.</param>
/// <param name="SolvableLinesHeld">A tutorial is highlighting lanes itself.</param>
public readonly record struct NonogramOptionLocks(
    bool SolvableLinesBarred,
    bool SolvableLinesHeld,
    bool MarkersOn,
    bool PinchOn,
    bool PinchOff)
{
    /// <summary>For a board that is only shown, as in a skin's preview.</summary>
    public static NonogramOptionLocks LookOnly => new() { SolvableLinesBarred = true };

    public bool SolvableLinesAllowed => !SolvableLinesBarred && !SolvableLinesHeld;

    public static NonogramOptionLocks Of(LevelData level, bool zooms, bool modeAllowsSolvableLines, bool tutorialLightsClues) =>
        new(
            SolvableLinesBarred: !modeAllowsSolvableLines,
            SolvableLinesHeld: tutorialLightsClues,
            MarkersOn: level.Size == LevelData.MaxSize,
            PinchOn: level.Size == LevelData.MaxSize,
            PinchOff: !zooms);
}
