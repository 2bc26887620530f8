using System.Globalization;
using System.Xml.Linq;
using Lanternloft.Foundation;
using Lanternloft.GameRules;

namespace Lanternloft.Baker;

/// <summary>What the music boxes of a month are made of: its drawing, and the puzzle pictures that become ornaments.</summary>
sealed class MusicBoxSource
{
    public const string Folder = "music_boxes";

    const string Pictures = "puzzles/music-box.txt", Palette = "puzzles/palette.txt";

    readonly PuzzleText _text;
    readonly Dictionary<char, string> _palette;

    /// <param name="month">The file of its drawing, such as music_boxes/Month03.svg.</param>
    public MusicBoxSource(BakeContext context, string month)
    {
        Month = (Month)byte.Parse(Path.GetFileNameWithoutExtension(month)["Month".Length..], CultureInfo.InvariantCulture);
        Drawing = context.ReadXml(month);
        Places = MusicBoxPlace.ReadAll(Drawing);
        if (Places.Length != OrnamentsPerBox)
            throw new BakeException(new(month), $"A music box has {OrnamentsPerBox} places for ornaments, not {Places.Length}.");

        _text = new(Pictures, context.ReadText(Pictures));
        _palette = context.ReadRows(Palette).ToDictionary(row => row.Words[0][0], row => $"#{row.Words[^1]}");
    }

    public const int OrnamentsPerBox = 14;

    public Month Month { get; }

    public XElement Drawing { get; }

    public MusicBoxPlace[] Places { get; }

    /// <summary>By level.</summary>
    public Ornament[] OrnamentsOf(OrgelKey key)
    {
        int first = ((int)key.Month - 1) * (int)OrgelOrd.Last + (int)key.Ord - 1;
        return [.. Places.Select((place, level) =>
            new Ornament([.. _text.Pictures[first * OrnamentsPerBox + level].Rows.Select(row => row.Cells)], place))];
    }

    public string ColorOf(char letter) => _palette[letter];
}
