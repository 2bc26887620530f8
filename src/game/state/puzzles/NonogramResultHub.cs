using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>The stars of both main tracks together.</summary>
public sealed class NonogramResultHub(NonogramResultRepo normal, NonogramResultRepo hard)
{
    public NonogramResultRepo Normal => normal;
    public NonogramResultRepo Hard => hard;

    public NonogramResultRepo this[NonogramMainTrack track] => track.IsNormal() ? normal : hard;
    public NonogramThemeResult this[NonogramMainTrackTheme theme] => this[theme.Track][theme.Theme];

    public bool IsCompleted(NonogramMainLevel level) => this[level.Track].IsCompleted(level.Index);

    public bool HasProgressBeyond(NonogramResultHub other) =>
        normal.HasProgressBeyond(other.Normal) || hard.HasProgressBeyond(other.Hard);

    public int CountCompletedLevel() => normal.CountCompletedLevel() + hard.CountCompletedLevel();
    public int CountCompletedTheme() => normal.CountCompletedTheme() + hard.CountCompletedTheme();
    public int CountTotalStars() => normal.CountTotalStars() + hard.CountTotalStars();
}
