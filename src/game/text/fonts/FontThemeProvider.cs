namespace Lanternloft.Text;

/// <summary>A loaded font, and how a label's size and leading are adjusted to it.</summary>
/// <param name="Font">None when it cannot be loaded, which is logged once.</param>
public sealed record FontStyle(Font? Font, float FontSizeMultiplier, float LineSpacingMultiplier)
{
    public static FontStyle Of(FontFaceDef face) => new(FontThemeProvider.LoadSync(face.Font), face.Size, face.LineSpacing);
}

/// <summary>The styles of one language. Each waits for its font when it is first asked for.</summary>
public sealed class FontTheme(Lang lang)
{
    readonly FontStyle?[] _styles = new FontStyle?[3];

    public FontStyle this[TextRoleType role]
    {
        get
        {
            FontFaceDef face = FontFaceDef.Of(lang, role);
            return _styles[(int)role] ??= FontStyle.Of(face);
        }
    }
}

public static class FontThemeProvider
{
    static readonly FontTheme?[] _themes = new FontTheme?[LangUtils.Ordered.Count];

    static FontThemeProvider() => FrameLoop.Stopped += static () => Array.Clear(_themes);

    /// <summary>The theme of the language in use.</summary>
    public static FontTheme Get() => ThemeOf(LangProvider.Lang);

    public static FontStyle StyleOf(Lang lang, TextRoleType role) => ThemeOf(lang)[role];

    /// <summary>
    /// Starts to load the fonts of the language that is about to be shown, so that its first label need not wait.
    /// </summary>
    public static void SetLang(Lang lang)
    {
        Preload(lang, TextRoleType.Header);
        Preload(lang, TextRoleType.MainText);
    }

    public static void Preload(Lang lang, TextRoleType role)
    {
        if (FontFaceDef.Of(lang, role).Font.ThemeMinor is { } minor) B.Prewarm(ThemeLocation(minor));
        else B.Prewarm(Address.UniversalFont);
    }

    public static Font? LoadSync(FontKey key) =>
        key.ThemeMinor is { } minor ? B.LoadSync<Font>(ThemeLocation(minor)) : B.FontSync(Address.UniversalFont);

    static FontTheme ThemeOf(Lang lang) => _themes[lang.Idx()] ??= new FontTheme(lang);

    static AssetLocation ThemeLocation(byte minor) => AssetIndexUtils.Locate(AssetBundleMajor.ThemeFont, minor, 0);
}
