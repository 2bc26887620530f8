namespace Lanternloft.GameRules;

public enum MistakeCost : byte
{
    None = 0,

    /// <summary>A star or a heart is gone.</summary>
    Spent = 1,

    /// <summary>The last heart is gone, and the play has failed.</summary>
    Failed = 2,

    /// <summary>The last heart is gone, but the play goes on with new ones.</summary>
    Spared = 3,
}
