namespace Lanternloft.GameRules;

/// <param name="StandardOnly">Plays the next plain level, whatever track and grade are selected.</param>
public readonly record struct MainTrackPlayOpts(bool StandardOnly);

/// <summary>What a play button does.</summary>
public interface IMainTrackPlay
{
    /// <param name="onVeiled">
    /// Runs once the veil covers all. A start that fails has told the player why, and never calls it.
    /// </param>
    void Play(MainTrackPlayOpts opts = default, Action? onVeiled = null);
}
