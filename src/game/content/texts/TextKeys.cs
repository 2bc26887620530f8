using Lanternloft.GameRules;
using Lanternloft.Text;

namespace Lanternloft.Content;

/// <summary>Where the texts that belong to the game's content stand in the language packs.</summary>
public static class TextKeys
{
    const uint SheetsPerTrack = 256;
    const uint LinesPerSheet = 128;

    public static TextKey NonogramLevelName(NonogramLevel level) =>
        OnTrack(TextsetId.NonogramLevelName_0000, level.Track, (uint)level.Index);

    public static TextKey NonogramThemeName(NonogramTrackTheme theme) =>
        OnTrack(TextsetId.NonogramThemeName_0000, theme.Track, (uint)theme.Theme);

    static TextKey OnTrack(TextsetId family, NonogramTrack track, uint number) =>
        new(family + (uint)track * SheetsPerTrack + number / LinesPerSheet, number);
}
