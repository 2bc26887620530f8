using System.Text.RegularExpressions;

namespace Lanternloft.Baker;

/// <summary>Keeps a name on one line with its short title, whose full stop would otherwise invite a line to end there.</summary>
static partial class BoundTitles
{
    const char NoBreakSpace = '\u00A0';

    public static string Bind(string text) => Gap().Replace(text, $"{NoBreakSpace}");

    [GeneratedRegex(@"(?<=\b(?:Mrs?|[DdSs]ra?|M|[Hh]r|[Dd]hr|[Dd]l|Rag)\.) (?=\p{Lu})")]
    private static partial Regex Gap();
}
