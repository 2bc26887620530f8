namespace Lanternloft.Text;

/// <summary>Which of a language's fonts a text takes. The universal one is the same in all languages.</summary>
public enum TextRoleType : byte { Universal, Header, MainText }

/// <summary>The universal font, or the theme font with that number in assets/fonts/fonts.txt.</summary>
public readonly record struct FontKey(byte? ThemeMinor)
{
    public static FontKey Universal => default;

    public bool IsUniversal => ThemeMinor is null;
}

/// <param name="Size">Multiplies a label's size.</param>
/// <param name="LineSpacing">Multiplies a label's leading.</param>
/// <param name="WidthMilli">How wide the language runs in this face, in thousandths of the width model's guess.</param>
public readonly record struct FontFaceDef(FontKey Font, float Size, float LineSpacing, int WidthMilli)
{
    public float Width => WidthMilli / 1000f;

    public static FontFaceDef Of(Lang lang, TextRoleType role) => role switch
    {
        TextRoleType.Universal => FontThemeTable.Universal,
        TextRoleType.Header => FontThemeTable.Header(lang),
        TextRoleType.MainText => FontThemeTable.MainText(lang),
        _ => throw new ArgumentOutOfRangeException(nameof(role)),
    };
}

/// <summary>The faces of each language. <c>./check trial faces</c> measures the widths and finds mixed faces.</summary>
public static class FontThemeTable
{
    static readonly FontKey _round = FontKey.Universal, _heavy = Theme(5), _plain = Theme(2);

    // The round face lacks the letters of some alphabets. Those take the heavy one, so that no word mixes two faces.
    static readonly (FontFaceDef Header, FontFaceDef MainText)[] _rows =
    [
        (new(_round, 1, 1, 1000), new(_plain, 1, 1, 1000)),   // English
        (new(_round, 1, 1, 1000), new(_plain, 1, 1, 1000)),   // French
        (new(_round, 1, 1, 1000), new(_plain, 1, 1, 1000)),   // German
        (new(_round, 1, 1, 1000), new(_plain, 1, 1, 1000)),   // SpanishMexico
        (new(Theme(6), 1, 1, 1000), new(Theme(7), 0.95f, 1.1f, 1000)),   // ChineseSimplified
        (new(Theme(3), 1, 1, 1000), new(Theme(4), 0.92f, 1.12f, 1000)),   // Japanese
        (new(Theme(0), 1, 1, 1000), new(Theme(1), 1, 1, 1000)),   // Korean
        (new(_round, 1, 1, 1000), new(_plain, 1, 1, 1000)),   // Portuguese
        (new(_heavy, 1, 1, 1000), new(_plain, 1, 1, 1000)),   // Turkish
        (new(_heavy, 1, 1, 1000), new(_plain, 1, 1, 1000)),   // Russian
        (new(_round, 1, 1, 1000), new(_plain, 1, 1, 1000)),   // Indonesian
        (new(_round, 1, 1, 1000), new(_plain, 1, 1, 1000)),   // Italian
        (new(Theme(8), 1, 1, 1000), new(Theme(9), 0.95f, 1.1f, 1000)),   // ChineseTraditional
        (new(_heavy, 1, 1, 1000), new(_plain, 1, 1, 1000)),   // Polish
        (new(_round, 1, 1, 1000), new(_plain, 1, 1, 1000)),   // Dutch
        (new(_heavy, 1, 1, 1000), new(_plain, 1, 1, 1000)),   // Ukrainian
        (new(_heavy, 1, 1.08f, 1000), new(_plain, 1, 1.08f, 1000)),   // Vietnamese
        (new(_round, 1, 1, 1000), new(_plain, 1, 1, 1000)),   // SpanishSpain
        (new(_heavy, 1, 1, 1000), new(_plain, 1, 1, 1000)),   // Romanian
        (new(_heavy, 1, 1, 1000), new(_plain, 1, 1, 1000)),   // Czech
        (new(_round, 1, 1, 1000), new(_plain, 1, 1, 1000)),   // Swedish
        (new(_round, 1, 1, 1000), new(_plain, 1, 1, 1000)),   // Norwegian
        (new(_round, 1, 1, 1000), new(_plain, 1, 1, 1000)),   // Finnish
        (new(_round, 1, 1, 1000), new(_plain, 1, 1, 1000)),   // Danish
    ];

    public static FontFaceDef Universal => new(FontKey.Universal, 1, 1, 1000);

    public static FontFaceDef Header(Lang lang) => _rows[lang.Idx()].Header;

    public static FontFaceDef MainText(Lang lang) => _rows[lang.Idx()].MainText;

    static FontKey Theme(byte minor) => new(minor);
}
