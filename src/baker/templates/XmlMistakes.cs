using System.Xml.Linq;

namespace Lanternloft.Baker;

/// <summary>A mistake is thrown where it is found and noted where reading can go on, so that one run lists them all.</summary>
static class XmlMistakes
{
    public static BakeException Mistake(this XObject where, string sentence) => new(SourcePlace.Of(where), sentence);

    public static BakeException Unknown(this XObject where, string kind, string name, IEnumerable<string> known) =>
        where.Mistake($"There is no {kind} '{name}'.{NearestName.Hint(name, known)}");

    public static BakeException WrongWords(this XObject where, string text, FieldShape shape) =>
        where.Mistake($"'{text}' is no {shape.Type.Name}; write {string.Join(' ', shape.MemberNames)}.");

    public static XAttribute Required(this XElement element, string attribute) =>
        element.Attribute(attribute) ?? throw element.Mistake($"<{element.Name}> needs the attribute '{attribute}'.");

    public static void RefuseOtherAttributes(this BakeContext context, XElement element, params string[] known)
    {
        foreach (XAttribute stranger in element.Attributes().Where(attribute => !known.Contains(attribute.Name.LocalName)))
            context.Unknown(SourcePlace.Of(stranger), "attribute", stranger.Name.LocalName, known);
    }

    public static void RefuseText(this BakeContext context, XElement element)
    {
        if (element.Nodes().OfType<XText>().FirstOrDefault() is { } stray)
            context.Error(SourcePlace.Of(stray), $"The text '{stray.Value.Trim()}' belongs to nothing.");
    }

    public static void Try(this BakeContext context, Action read)
    {
        try
        {
            read();
        }
        catch (BakeException mistake)
        {
            context.Error(mistake.Problem.Place, mistake.Message);
        }
    }
}
