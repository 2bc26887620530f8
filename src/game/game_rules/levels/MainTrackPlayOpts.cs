namespace Lanternloft.GameRules;

/// <param name="StandardOnly">Plays the next plain level, whatever track and grade are selected.</param>
public readonly record struct MainTrackPlayOpts(bool StandardOnly);
