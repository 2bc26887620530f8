namespace Lanternloft.GameRules;

/// <summary>What a mistake costs in one kind of play.</summary>
public interface INonogramModeModel
{
    /// <summary>The stars or hearts that are left. It is saved with the board.</summary>
    byte Payload { get; }

    /// <summary>Whether it is an ascension play, whose time is saved with the board too.</summary>
    bool Graded { get; }

    Second? TimeLimit { get; }

    /// <param name="time">The game time of the mistake, in seconds.</param>
    MistakeCost Charge(float time);
}
