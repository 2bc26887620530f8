using System.Xml;
using System.Xml.Linq;

namespace Lanternloft.Baker;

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
