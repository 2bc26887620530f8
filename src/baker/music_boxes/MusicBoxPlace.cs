using System.Xml.Linq;

namespace Lanternloft.Baker;

/// <summary>How an ornament is held, which also says how it moves.</summary>
enum OrnamentHold { Stand, Hang, Float }

/// <summary>Where a month's scenery has room for an ornament.</summary>
/// <param name="Pivot">Its foot, the top of its thread, or its middle; y down.</param>
/// <param name="Middle">Of the room, seen from the pivot.</param>
readonly record struct MusicBoxPlace(OrnamentHold Hold, Vector2 Pivot, Vector2 Middle)
{
    /// <summary>How wide and high the room is.</summary>
    public const float Side = 108;

    /// <summary>The marks in a month's drawing, in the order of the levels.</summary>
    public static MusicBoxPlace[] ReadAll(XElement month) =>
    [
        .. from mark in month.Elements()
           where mark.Text("data-place") is not null
           orderby mark.Number("data-place")
           let pivot = new Vector2(mark.Numbers("data-pivot", 2))
           select new MusicBoxPlace(
               mark.Choice<OrnamentHold>("data-hold"), pivot, new Vector2(mark.Number("cx"), mark.Number("cy")) - pivot),
    ];
}
