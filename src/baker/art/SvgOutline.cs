using System.Globalization;
using System.Xml.Linq;
using SkiaSharp;

namespace Lanternloft.Baker;

/// <summary>The area that an SVG shape covers.</summary>
static class SvgOutline
{
    // Curves are fitted closely enough for a drawing that is baked this many times as large as it was drawn.
    const float Precision = 8;

    /// <summary>Whether the shape is a thick line, such as a tail, and not a filled form.</summary>
    public static bool IsLine(XElement shape) => shape.Name.LocalName == "line" || shape.Inherited("fill") == "none";

    public static SKPath Of(XElement shape)
    {
        var path = SKPath.ParseSvgPathData(PathData(shape)) ?? throw SvgAttributes.Mistake(shape, "The path cannot be read.");
        path.FillType = shape.Inherited("fill-rule") == "evenodd" ? SKPathFillType.EvenOdd : SKPathFillType.Winding;
        if (!IsLine(shape)) return path;

        using var middle = path;
        using var pen = new SKPaint
        {
            IsStroke = true,
            StrokeWidth = Nearest("stroke-width").Number("stroke-width", 1),
            StrokeCap = Nearest("stroke-linecap").Choice<SKStrokeCap>("stroke-linecap"),
            StrokeJoin = Nearest("stroke-linejoin").Choice<SKStrokeJoin>("stroke-linejoin"),
        };
        return pen.GetFillPath(middle, Precision);

        XElement Nearest(string attribute) => shape.AncestorsAndSelf().Attributes(attribute).FirstOrDefault()?.Parent ?? shape;
    }

    static string PathData(XElement shape) => shape.Name.LocalName switch
    {
        "path" => shape.Text("d") ?? "",
        "polygon" or "polyline" => $"M{shape.Text("points")}{(shape.Name.LocalName == "polygon" ? "Z" : "")}",
        "line" => FormattableString.Invariant(
            $"M{shape.Number("x1")} {shape.Number("y1")}L{shape.Number("x2")} {shape.Number("y2")}"),
        "circle" => Oval(shape, new(shape.Number("r"))),
        "ellipse" => Oval(shape, new(shape.Number("rx"), shape.Number("ry"))),
        "rect" => RoundedBox(
            new(shape.Number("x"), shape.Number("y")), new(shape.Number("width"), shape.Number("height")),
            new(shape.Number("rx", shape.Number("ry")), shape.Number("ry", shape.Number("rx")))),
        var other => throw SvgAttributes.Mistake(shape, $"Light needs a shape, or a group that begins with one, not '{other}'."),
    };

    static string Oval(XElement shape, Vector2 radius) =>
        RoundedBox(new Vector2(shape.Number("cx"), shape.Number("cy")) - radius, 2 * radius, radius);

    static string RoundedBox(Vector2 corner, Vector2 size, Vector2 radius)
    {
        radius = Vector2.Min(radius, size / 2);
        Vector2 straight = size - 2 * radius;
        float x = radius.X, y = radius.Y;
        string arc = FormattableString.Invariant($"a{x} {y} 0 0 1");
        return string.Create(CultureInfo.InvariantCulture,
            $"M{corner.X + x} {corner.Y}h{straight.X}{arc} {x} {y}v{straight.Y}{arc} {-x} {y}"
            + $"h{-straight.X}{arc} {-x} {-y}v{-straight.Y}{arc} {x} {-y}Z");
    }
}
