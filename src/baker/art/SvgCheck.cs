using System.Xml.Linq;
using SkiaSharp;

namespace Lanternloft.Baker;

/// <summary>Finds the slips that an SVG painter would pass over in silence, and writes named colours out.</summary>
static class SvgCheck
{
    // Text and embedded images are left out: they would depend on the fonts and files of whoever bakes.
    static readonly string[] Elements =
    [
        "svg", "g", "defs", "use", "symbol", "title", "desc", "path", "rect", "circle", "ellipse", "line", "polygon", "polyline",
        "clipPath", "mask", "pattern", "linearGradient", "radialGradient", "stop",
    ];

    static readonly string[] ColorAttributes = ["fill", "stroke", "stop-color", "color", "shade"];

    public static void Apply(BakeContext context, XElement root)
    {
        string[] ids = [.. root.Descendants().Attributes("id").Select(id => id.Value)];
        foreach (var element in root.DescendantsAndSelf())
        {
            var place = SourcePlace.Of(element);
            if (!Elements.Contains(element.Name.LocalName))
                context.Unknown(place, "element for art", element.Name.LocalName, Elements);
            foreach (string word in PaperLight.ClassesOf(element).Except(PaperLight.Classes))
                context.Unknown(place, "class", word, PaperLight.Classes);
            foreach (var attribute in element.Attributes()) Apply(context, attribute, ids);
        }
    }

    static void Apply(BakeContext context, XAttribute attribute, string[] ids)
    {
        var (name, value, place) = (attribute.Name.LocalName, attribute.Value, SourcePlace.Of(attribute));
        if (name == "href" || value.StartsWith("url(", StringComparison.Ordinal))
        {
            string id = value[(value.IndexOf('#') + 1)..].TrimEnd(')');
            if (!ids.Contains(id)) context.Unknown(place, "id", id, ids);
        }
        else if (ColorAttributes.Contains(name) && value is not ("none" or "currentColor" or ['#', _, _, _]))
        {
            var color = context.Colors.Parse(place, value);
            attribute.Value = FormattableString.Invariant($"rgba({color.R},{color.G},{color.B},{color.A / 255f})");
        }
        else if (name == "d")
        {
            using var path = SKPath.ParseSvgPathData(value);
            if (path is null) context.Error(place, "The path cannot be read.");
        }
    }
}
