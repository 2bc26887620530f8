using Lanternloft.GameRules;

namespace Lanternloft.Content;

/// <summary>The name of a file of pictures or of hints, and with it the rule for which level lies in which file.</summary>
public readonly record struct LevelFile(char Category, char C0, char C1)
{
    public const int ThemesPerPictureFile = 32;
    public const int LevelsPerHintFile = 1024;

    public static LevelFile PicturesOf(NonogramLevel level, bool easy)
    {
        int number = (int)level.Index / LevelsPerPictureFile(level.Track);
        return new(level.Track.AssetCategory(easy), (char)('0' + number / 10), (char)('0' + number % 10));
    }

    public static LevelFile HintsOf(NonogramLevel level, bool easy) =>
        new(level.Track.AssetCategory(easy), 'H', (char)('0' + (int)level.Index / LevelsPerHintFile));

    /// <summary>Which of the records in its picture file is the level's.</summary>
    public static int RecordOf(NonogramLevel level) => (int)level.Index % LevelsPerPictureFile(level.Track);

    public override string ToString() => $"NonogramLevels/{Category}{C0}{C1}";

    static int LevelsPerPictureFile(NonogramTrack track) => track.LevelPerTheme() * ThemesPerPictureFile;
}
