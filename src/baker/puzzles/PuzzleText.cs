namespace Lanternloft.Baker;

/// <summary>
/// A file of pictures cut into its titles, names and rows. It judges nothing: that is left to <see cref="PuzzleReader"/>.
/// </summary>
sealed class PuzzleText
{
    const string TitleMark = "##";
    const string NameMark = "=";

    public PuzzleText(string file, string text)
    {
        foreach (var (i, line) in text.Split('\n', StringSplitOptions.TrimEntries).Index())
        {
            var place = new SourcePlace(file, i + 1);
            if (line.StartsWith(TitleMark, StringComparison.Ordinal))
            {
                string[] parts = line[TitleMark.Length..].Trim().Split(' ', 2, StringSplitOptions.TrimEntries);
                Themes.Add(new(place, Number: parts[0], Title: parts.ElementAtOrDefault(1) ?? "", FirstPicture: Pictures.Count));
            }
            else if (line.StartsWith(NameMark, StringComparison.Ordinal))
            {
                Pictures.Add(new(place, line[NameMark.Length..].Trim(), Rows: []));
            }
            else if (line != "")
            {
                if (Pictures is []) Pictures.Add(new(place, Name: "", Rows: []));
                Pictures[^1].Rows.Add((place, line));
            }
        }
    }

    public List<Theme> Themes { get; } = [];

    public List<Picture> Pictures { get; } = [];

    public sealed record Theme(SourcePlace Place, string Number, string Title, int FirstPicture);

    /// <param name="Rows">From the top.</param>
    public sealed record Picture(SourcePlace Place, string Name, List<(SourcePlace Place, string Cells)> Rows);
}
