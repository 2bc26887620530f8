namespace Lanternloft.State;

/// <summary>How a track at one grade stands in the selector.</summary>
public enum NonogramDifficultyStatus : byte
{
    Open = 0,
    Completed = 1,

    /// <summary>The grade has to wait until the one below it is further on.</summary>
    CaughtUp = 2,

    /// <summary>The same, before its very first level.</summary>
    Unopened = 3,

    Locked = 4,

    /// <summary>The hard track is earned and only waits for its gate to be tapped.</summary>
    Unlockable = 5,
}
