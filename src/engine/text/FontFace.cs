using SkiaSharp;

namespace Lanternloft.Engine;

/// <summary>
/// One font file. It is opened when the first character is looked for in it, and shared by all fonts that name it.
/// </summary>
/// <param name="File">Its path in the assets folder.</param>
/// <param name="Rounding">The width, in ems, of a round pen that traces every outline and so softens an angular face.</param>
public readonly record struct FontFace(string File, float Rounding = 0)
{
    /// <summary>The size at which outlines and advances are read; large, so that nothing is rounded away.</summary>
    internal const float Em = 1024;

    static readonly Dictionary<string, (SKFont Outlines, KerningTable Kerning)?> _opened = [];

    /// <summary>The face's glyph for a character; null when it has none.</summary>
    internal Letter? Find(int codePoint)
    {
        if (Open() is not var (outlines, kerning)) return null;

        ushort glyph = outlines.GetGlyph(codePoint);
        if (glyph == 0) return null;

        return new Letter(outlines.GetGlyphWidths([glyph])[0] / Em, outlines.GetGlyphPath(glyph), Rounding)
        {
            Kerning = codePoint == ' ' ? default : (kerning, glyph),
        };
    }

    (SKFont, KerningTable)? Open()
    {
        string path = Path.Combine(Folders.Assets, File);
        if (_opened.TryGetValue(path, out var face)) return face;

        if (SKTypeface.FromFile(path) is { } typeface)
            face = (new(typeface, Em) { Hinting = SKFontHinting.None, LinearMetrics = true, Subpixel = true }, new(typeface));
        else
            EngineLog.Error($"The font file '{path}' is missing or damaged, so other faces stand in for it.");
        return _opened[path] = face;
    }
}
