using System.Globalization;
using System.Runtime.CompilerServices;

namespace Lanternloft.Engine;

/// <summary>A colour as it lies in pictures and vertices: four bytes in the order red, green, blue, alpha.</summary>
public record struct Color32(byte R, byte G, byte B, byte A = 255)
{
    public static Color32 White => new(255, 255, 255);

    /// <summary>The opaque colour written as <c>0xRRGGBB</c>.</summary>
    public static Color32 FromRgb(uint rgb) => new((byte)(rgb >> 16), (byte)(rgb >> 8), (byte)rgb);

    /// <summary>Reads <c>RRGGBB</c> or <c>RRGGBBAA</c>, with or without a leading <c>#</c>.</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color32 color)
    {
        color = default;
        if (text is ['#', ..]) text = text[1..];
        if (text.Length is not (6 or 8)) return false;
        if (!uint.TryParse(text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint bits)) return false;

        color = text.Length == 6 ? FromRgb(bits) : FromRgb(bits >> 8) with { A = (byte)bits };
        return true;
    }

    // Inlined, since it runs for every moving element in every frame.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static implicit operator Color(Color32 c) => new(c.R / 255f, c.G / 255f, c.B / 255f, c.A / 255f);

    public static implicit operator Color32(Color c) => new(ToByte(c.R), ToByte(c.G), ToByte(c.B), ToByte(c.A));

    public override readonly string ToString() => $"#{R:X2}{G:X2}{B:X2}{A:X2}";

    static byte ToByte(float channel) => (byte)MathF.Round(Math.Clamp(channel, 0, 1) * 255);
}
