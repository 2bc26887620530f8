using System.Xml.Linq;

namespace Lanternloft.Baker;

/// <summary>The tracks and events inside a <c>clip</c>, or inside a <c>state</c> that brings its own.</summary>
sealed class AuthoredClip
{
    readonly BakeContext _context;
    readonly XElement _element;
    readonly PlainText _text;

    public AuthoredClip(BakeContext context, XElement element, params string[] otherAttributes)
    {
        (_context, _element, _text) = (context, element, new(context));
        context.RefuseOtherAttributes(element, ["length", "loop", .. otherAttributes]);
        context.RefuseText(element);
        foreach (XElement child in element.Elements()) context.Try(() => ReadChild(child));
    }

    /// <summary>Each with the element that names its object or component.</summary>
    public List<(ClipTrack Track, XElement Element)> Tracks { get; } = [];

    public List<(ClipEvent Event, XElement Element)> Events { get; } = [];

    public AnimationClip Build(string name)
    {
        ClipTrack[] tracks = [.. Tracks.Select(entry => entry.Track)];
        ClipEvent[] events = [.. Events.Select(entry => entry.Event)];
        float end = tracks.Select(track => track.Curve.Keys[^1].Time).Concat(events.Select(each => each.Time)).Append(0).Max();

        float length = _text.Amount(_element.Attribute("length")) ?? end;
        if (length < end) throw _element.Mistake($"The clip has a key or an event at {end} s, beyond its length.");

        bool loops = _element.Attribute("loop") is { } loop && _text.Parse<bool>(loop);
        return new(length, loops, tracks, events) { Name = name };
    }

    void ReadChild(XElement child)
    {
        switch (child.Name.LocalName)
        {
            case "rect": ReadObject(child, typeof(RectNode)); break;
            case "node": ReadObject(child, typeof(Node)); break;
            case "event": Events.Add((ReadEvent(child), child)); break;
            default: throw child.Unknown("element", child.Name.LocalName, ["rect", "node", "event"]);
        }
    }

    void ReadObject(XElement element, Type nodeClass)
    {
        string path = element.Attribute("path")?.Value ?? "";
        ReadTracks(element, element.Attributes().Where(attribute => attribute.Name != "path"), path, nodeClass);

        foreach (XElement inner in element.Elements())
        {
            _context.Try(() => ReadTracks(inner, inner.Attributes(), path, ClassCatalog.IsClass(inner)
                ? ClassCatalog.Find(inner, typeof(Component), "component class")
                : throw inner.Mistake($"Objects do not nest in a clip; give <{inner.Name}> the whole path and move it out.")));
        }
    }

    void ReadTracks(XElement element, IEnumerable<XAttribute> attributes, string path, Type owner)
    {
        _context.RefuseText(element);
        foreach (XAttribute keys in attributes)
        {
            _context.Try(() =>
            {
                foreach (ClipTrack track in new AuthoredKeys(_context, keys).Tracks(AnimatedField.Find(keys, path, owner)))
                {
                    if (Tracks.Exists(known => known.Track.Target == track.Target))
                        throw keys.Mistake($"The clip already has keys for what '{keys.Name}' sets.");
                    Tracks.Add((track, element));
                }
            });
        }
    }

    ClipEvent ReadEvent(XElement element)
    {
        string[] arguments = ["text", "number", "asset"];
        _context.RefuseOtherAttributes(element, ["time", "call", .. arguments]);

        object? argument = element.Attributes().Where(given => arguments.Contains(given.Name.LocalName)).ToArray() switch
        {
            [] => null,
            [{ Name.LocalName: "text" } text] => text.Value,
            [{ Name.LocalName: "number" } number] => _text.Parse<float>(number),
            [var asset] => AssetName.Expected(_context, typeof(Asset), asset.Value, asset),
            _ => throw element.Mistake("An event takes one argument: a text, a number or an asset."),
        };
        return new(_text.Amount(element.Required("time"))!.Value, element.Required("call").Value, argument);
    }
}
