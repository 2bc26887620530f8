using System.Xml.Linq;

namespace Lanternloft.Baker;

/// <summary>A mistake is thrown where it is found and noted where reading can go on, so that one run lists them all.</summary>
static class XmlMistakes
{
    public static BakeException Mistake(this XObject where, string sentence) => new(SourcePlace.Of(where), sentence);

    public static BakeException Unknown(this XObject where, string kind, string name, IEnumerable<string> known) =>
        where.Mistake($"There is no {kind} '{name}'.{NearestName.Hint(name, known)}");

    public static XAttribute Required(this XElement element, string attribute) =>
        element.Attribute(attribute) ?? throw element.Mistake($"<{element.Name}> needs the attribute '{attribute}'.");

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
