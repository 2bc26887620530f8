using Lanternloft.Content;
using Lanternloft.Devtools;

namespace Lanternloft.Desktop;

/// <summary>Shows the puzzle pictures theme by theme. A track without numbers stands for all of its themes.</summary>
static class PicturesCommand
{
    public const string Arguments = "[TRACK [THEME...]] [--png FOLDER]";

    public static Task StartAsync(string[] arguments)
    {
        string[] words = [.. arguments.TakeWhile(word => word != "--png")];
        IEnumerable<string> pages = words is [var track, .. var numbers] ? PagesOf(SetNamed(track), numbers) : [];
        return PageCommand.StartAsync(new PicturePages(), [.. pages, .. arguments[words.Length..]]);
    }

    static PictureSet SetNamed(string track) => PictureSet.All.FirstOrDefault(set => set.Name == track)
        ?? throw new UsageException(
            $"There is no track '{track}'. There are: {string.Join(", ", PictureSet.All.Select(set => set.Name))}.");

    static IEnumerable<string> PagesOf(PictureSet set, string[] numbers)
    {
        IEnumerable<int> themes = numbers is [] ? Enumerable.Range(0, set.ThemeCount) : numbers.Select(ThemeNumbered);
        return themes.Select(theme => PicturePages.NameOf(set, theme));

        int ThemeNumbered(string number) => int.TryParse(number, out int theme) && theme >= 0 && theme < set.ThemeCount
            ? theme
            : throw new UsageException($"'{number}' is no theme of {set.Name}; they run from 0 to {set.ThemeCount - 1}.");
    }
}
