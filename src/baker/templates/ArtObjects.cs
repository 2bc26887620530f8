using System.Xml.Linq;

namespace Lanternloft.Baker;

/// <summary>Sets the parts of a drawing together again, as the objects that an author would otherwise write by hand.</summary>
static class ArtObjects
{
    public const string Attribute = "art";

    /// <summary>The children of a <c>rect</c> or <c>node</c> that names a drawing; they are of its own kind.</summary>
    public static IEnumerable<XElement> Of(BakeContext context, XAttribute art)
    {
        IReadOnlyList<string> files = context.Find(ArtStep.Folder, ArtStep.Ending);
        string file = files.FirstOrDefault(file => Path.GetFileNameWithoutExtension(file) == art.Value)
            ?? throw art.Unknown("drawing", art.Value, files.Select(file => Path.GetFileNameWithoutExtension(file)));

        XElement svg = context.ReadXml(file);
        if (svg.Choice<DrawingParts>("parts") == DrawingParts.No)
            throw art.Mistake($"'{art.Value}' is not cut into parts; give its <svg> parts=\"only\" or parts=\"too\".");

        ArtPart whole = ArtPart.Of(art.Value, svg);
        return whole.Children.Select(part => Write(part, whole, isRect: art.Parent!.Name == "rect"));
    }

    static XElement Write(ArtPart part, ArtPart parent, bool isRect)
    {
        Vector2 place = (part.Origin - parent.Origin) / (isRect ? 1 : Sprite.DefaultPixelsPerUnit);
        return new XElement(
            isRect ? "rect" : "node",
            new XAttribute("name", part.Name),
            new XAttribute("pos", FormattableString.Invariant($"{place.X} {-place.Y}")),
            new XAttribute("active", part.IsShown),
            part.Cutting is null ? null : new XElement(isRect ? "UIIcon" : "SpriteRenderer", new XAttribute("sprite", part.Cutting.Name)),
            part.Children.Select(child => Write(child, part, isRect)));
    }
}
