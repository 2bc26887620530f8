using System.Xml;
using System.Xml.Linq;

namespace Lanternloft.Baker;

/// <summary>A mistake in a source, told so that its author can mend it.</summary>
sealed record BakeProblem(SourcePlace Place, string Sentence)
{
    public override string ToString() => $"{Place}: {Sentence}";
}

/// <param name="File">Relative to the assets folder, with forward slashes.</param>
/// <param name="Line">From 1; what concerns a whole file stands at its first line.</param>
readonly record struct SourcePlace(string File, int Line = 1)
{
    /// <summary>The place of an element or attribute that came from <see cref="BakeContext.ReadXml"/>.</summary>
    public static SourcePlace Of(XObject node) =>
        new(FileOf(node), Math.Max(1, ((IXmlLineInfo)node).LineNumber));

    public override string ToString() => $"{File}:{Line}";

    // What was included from another file carries that file's name.
    static string FileOf(XObject node) =>
        node.Annotation<string>() ?? (node.Parent is { } parent ? FileOf(parent) : node.Document?.Annotation<string>() ?? "?");
}

/// <summary>Ends a job at a mistake that leaves nothing else to check. Else use <see cref="BakeContext.Error"/>.</summary>
sealed class BakeException(SourcePlace place, string sentence) : Exception(sentence)
{
    public BakeProblem Problem => new(place, Message);
}
