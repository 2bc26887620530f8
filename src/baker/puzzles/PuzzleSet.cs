using Lanternloft.Content;
using Lanternloft.GameRules;

namespace Lanternloft.Baker;

/// <summary>One file of pictures, and the levels that they become.</summary>
/// <param name="Themes">The track's number for each of the file's themes.</param>
/// <param name="HasTitles">Whether the file is cut into themes by title lines, or is one plain list.</param>
sealed record PuzzleSet(string File, NonogramTrack Track, bool IsEasy, int[] Themes, bool HasTitles)
{
    public const string Folder = "puzzles";

    public static PuzzleSet Normal { get; } = MainTrack("normal.txt", NonogramTrack.Normal);

    public static PuzzleSet Hard { get; } = MainTrack("hard.txt", NonogramTrack.Hard);

    // Each month has room for eight boxes on the track and uses four.
    public static PuzzleSet MusicBox { get; } = new($"{Folder}/music-box.txt", NonogramTrack.Orgel, IsEasy: false,
        [.. OrgelUtils.TraverseOrgelKeys().Select(key => (int)key.CalcThemeIndex())], HasTitles: true);

    public static PuzzleSet Venue { get; } = new($"{Folder}/venue.txt", NonogramTrack.Venue, IsEasy: false, [0], HasTitles: false);

    public static PuzzleSet Easy { get; } = new($"{Folder}/easy.txt", NonogramTrack.Normal, IsEasy: true,
        [.. Enumerable.Range(0, NonogramTexture.EasyLevelCount / NonogramTrack.Normal.LevelPerTheme())], HasTitles: false);

    public static IReadOnlyList<PuzzleSet> All { get; } = [Normal, Hard, MusicBox, Venue, Easy];

    public int Size => Track.ResolveLevelSize(IsEasy);

    public int PerTheme => Track.LevelPerTheme();

    public int PictureCount => Themes.Length * PerTheme;

    public NonogramTrackTheme ThemeAt(int position) => new(Track, (NonogramThemeIndex)Themes[position]);

    public NonogramLevel LevelAt(int position) =>
        new(Track, (NonogramLevelIndex)(Themes[position / PerTheme] * PerTheme + position % PerTheme));

    static PuzzleSet MainTrack(string file, NonogramTrack track) =>
        new($"{Folder}/{file}", track, IsEasy: false, [.. Enumerable.Range(0, NonogramTrackMeta.ThemeCount(track))], HasTitles: true);
}
