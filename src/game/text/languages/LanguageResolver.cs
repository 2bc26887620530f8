namespace Lanternloft.Text;

/// <summary>Finds the language of the game that suits the device.</summary>
public static class LanguageResolver
{
    public static Lang DeviceLanguage() => ResolveGameLanguage(Platform.Facts.Language, DeviceCountry());

    public static Lang ResolveGameLanguage(SystemLanguage language, string? country) =>
        LangUtils.TryFromSystem(language, country, out Lang lang) ? lang : Lang.English;

    public static string? DeviceCountry()
    {
        try
        {
            return Platform.Facts.Country is { Length: > 0 } country ? country : null;
        }
        catch (Exception error)
        {
            L.E(error);
            return null;
        }
    }
}
