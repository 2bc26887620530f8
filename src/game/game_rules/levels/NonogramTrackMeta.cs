namespace Lanternloft.GameRules;

/// <summary>The shape of each track: its letter, its boards and how long it is.</summary>
public static class NonogramTrackMeta
{
    internal static (char Letter, byte LevelPerTheme, byte BoardSize, int ThemeCount) Of(NonogramTrack track) => track switch
    {
        NonogramTrack.Normal => ('N', 12, 10, 196),
        NonogramTrack.Hard => ('H', 8, 15, 532),
        NonogramTrack.Orgel => ('O', 14, 10, 96),
        NonogramTrack.Venue => ('V', 20, 20, 0),
        _ => throw new ArgumentOutOfRangeException(nameof(track), track, "There is no such track."),
    };

    public static int ThemeCount(NonogramTrack track) => Of(track).ThemeCount;

    public static int TotalLevelCount(NonogramMainTrack track) => ThemeCount(track) * track.LevelPerTheme();

    public static NonogramThemeIndex LastThemeIndex(NonogramMainTrack track) => (NonogramThemeIndex)(ThemeCount(track) - 1);

    public static NonogramLevelIndex LastLevelIndex(NonogramMainTrack track) => (NonogramLevelIndex)(TotalLevelCount(track) - 1);

    /// <summary>The theme that many steps away, going round the ends. Not for the venue track, which has no themes.</summary>
    public static NonogramThemeIndex Rotate(NonogramTrack track, NonogramThemeIndex themeIndex, int offset)
    {
        int count = ThemeCount(track);
        return (NonogramThemeIndex)(((themeIndex.Val() + offset) % count + count) % count);
    }
}
