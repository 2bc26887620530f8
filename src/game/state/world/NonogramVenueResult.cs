using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>The venue puzzles cleared since the save was loaded; they are not saved.</summary>
public sealed class NonogramVenueResult
{
    readonly HashSet<NonogramLevelIndex> _cleared = [];

    public static NonogramVenueResult Newb() => new();

    public bool IsCleared(NonogramLevelIndex li) => _cleared.Contains(li);

    /// <summary>Marks the level as cleared.</summary>
    public void Clear(NonogramLevelIndex li) => _cleared.Add(li);
}
