namespace Lanternloft.Text;

/// <summary>
/// The named text colours; assets/data/text/TextStyles.xml says what they are. An id is the <see cref="NameHash"/>
/// of the name that the swatch was added under, and is never used again.
/// </summary>
public enum TextSwatchId : uint
{
    None = 0,
    Ink = 0x0B87F807,
    Secondary = 0xBC1F504D,
    OnDark = 0xC8140B64,
    Highlight = 0x8F41447D,
    Good = 0x7C85E54E,
    Link = 0x7C888993,
    Caramel = 0x13C7E03A,
    Honey = 0x0D54A3E8,
    Tan = 0x0B882528,
    Album = 0x0CD42236,
}

public static class TextSwatchColor
{
    /// <summary>The swatch's colour; the custom one for none, and for a swatch that is unknown or retired.</summary>
    public static Color Of(TextSwatchId swatch, Color custom) => TryOf(swatch, out Color32 color) ? color : custom;

    public static bool TryOf(TextSwatchId swatch, out Color32 color)
    {
        color = default;
        return swatch != TextSwatchId.None && TextStylesProvider.Get().TryColor(swatch, out color);
    }
}
