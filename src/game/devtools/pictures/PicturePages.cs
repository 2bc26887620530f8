using Lanternloft.Content;
using Lanternloft.GameRules;

namespace Lanternloft.Devtools;

/// <summary>
/// A sheet for every theme of puzzle pictures, named after its text file and its number there, as in "hard-012".
/// </summary>
public sealed class PicturePages : IPages
{
    readonly Dictionary<string, (NonogramTrackTheme Theme, bool Easy)> _themes = PictureSet.All
        .SelectMany(set => Enumerable.Range(0, set.ThemeCount), (set, number) => (Name: NameOf(set, number), set, number))
        .ToDictionary(page => page.Name, page => (page.set.ThemeAt(page.number), page.set.IsEasy));

    public IReadOnlyList<string> Names => field ??= [.. _themes.Keys];

    public static string NameOf(PictureSet set, int theme) => $"{set.Name}-{theme:D3}";

    public void Show(string name, RectNode page)
    {
        var (theme, easy) = _themes[name];
        if (B.TemplateSync(AddressUtils.Of(nameof(PictureSheet))) is { } sheet)
            Obj.Instantiate(sheet, page).Get<PictureSheet>()!.Show(name, theme, easy);
    }
}
