using System.Globalization;
using Lanternloft.Content;
using Lanternloft.GameRules;

namespace Lanternloft.Baker;

/// <summary>Turns files of pictures into levels, and reports whatever is not written as it should be.</summary>
sealed class PuzzleReader(BakeContext context)
{
    public const string PaletteFile = $"{PictureSet.Folder}/palette.txt";

    const char Empty = '.';
    const char Given = '+';

    readonly Dictionary<char, Color32> _palette = ReadPalette(context);

    /// <summary>Whether the letter stands for a cell without a colour.</summary>
    public static bool IsClear(char letter) => letter is Empty or Given;

    /// <returns>The pictures that could be read.</returns>
    public List<Puzzle> Read(PictureSet set)
    {
        var text = new PuzzleText(set.File, context.ReadText(set.File));
        CheckCounts(set, text);

        List<Puzzle> puzzles = [];
        foreach (var (position, picture) in text.Pictures.Take(set.PictureCount).Index())
        {
            if (picture.Name == "") context.Error(picture.Place, "The picture has no name; write one as in '= Duckling'.");
            if (HasSize(picture, set.Size) && ReadCells(picture, set.Size) is { } data)
                puzzles.Add(new(picture.Place, picture.Name, set.LevelAt(position), data));
        }
        return puzzles;
    }

    static Dictionary<char, Color32> ReadPalette(BakeContext context)
    {
        Dictionary<char, Color32> palette = [];
        foreach (var (place, words) in context.ReadRows(PaletteFile))
        {
            if (words is not [[not (Empty or Given) and var letter], var name, var hex]
                || hex.Length != 6 || !Color32.TryParse(hex, out var color))
                context.Error(place, "A colour is a letter, a name and six hex digits, as in 'y honey f6b93b'.");
            else if (!palette.TryAdd(letter, color))
                context.Error(place, $"The letter '{letter}' already has a colour.");
            else if (color == PictureRecord.EmptyCell)
                context.Error(place, $"The colour '{name}' is pure magenta, which stands for an empty cell in the level files.");
        }
        return palette;
    }

    void CheckCounts(PictureSet set, PuzzleText text)
    {
        int problemsBefore = context.Result.Problems.Count;
        foreach (var (number, theme) in text.Themes.Index())
        {
            int count = (text.Themes.ElementAtOrDefault(number + 1)?.FirstPicture ?? text.Pictures.Count) - theme.FirstPicture;
            if (count != set.PerTheme)
                context.Error(theme.Place, $"The theme '{theme.Title}' has {count} pictures instead of {set.PerTheme}.");
            if (theme.Title == "" || theme.Number != number.ToString("D3", CultureInfo.InvariantCulture))
                context.Error(theme.Place, $"This theme needs its number and a title, as in '## {number:D3} Under the Willow'.");
        }
        if (context.Result.Problems.Count > problemsBefore) return;

        int titles = set.HasTitles ? set.ThemeCount : 0;
        if (text.Themes.Count != titles)
            context.Error(new(set.File), $"The file has {text.Themes.Count} themes instead of {titles}.");
        else if (text.Pictures.Count != set.PictureCount)
            context.Error(new(set.File), $"The file has {text.Pictures.Count} pictures instead of {set.PictureCount}.");
    }

    bool HasSize(PuzzleText.Picture picture, int size)
    {
        if (picture.Rows.Count != size)
            context.Error(picture.Place, $"'{picture.Name}' has {picture.Rows.Count} rows instead of {size}.");
        else if (picture.Rows.Find(row => row.Cells.Length != size) is (var place, { } cells))
            context.Error(place, $"This row of '{picture.Name}' has {cells.Length} cells instead of {size}.");
        else
            return true;
        return false;
    }

    LevelData? ReadCells(PuzzleText.Picture picture, int size)
    {
        var colors = new Color32[size * size];
        List<CellIndex> given = [];
        foreach (CellIndex cell in CellIndexUtils.RangeSquare(size))
        {
            var (x, y) = cell.Coord(size);
            var (place, letters) = picture.Rows[size - 1 - y];
            if (letters[x] == Given) given.Add(cell);
            if (IsClear(letters[x]) || _palette.TryGetValue(letters[x], out colors[cell])) continue;

            context.Error(place, $"The letter '{letters[x]}' in '{picture.Name}' is not in {PaletteFile}.");
            return null;
        }

        if (colors[0] == PictureRecord.AbsentLevel)
        {
            context.Error(
                picture.Rows[^1].Place,
                $"The bottom left cell of '{picture.Name}' is pure white, which would mark the level as absent.");
        }

        var level = new LevelData(colors);
        level.Hints.AddRange(given);
        return level;
    }
}
