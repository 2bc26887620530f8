namespace Lanternloft.Engine;

/// <summary>The languages and the dates that the environment on Linux asks for. .NET reads only the first language.</summary>
/// <param name="variable">Gives the value of an environment variable.</param>
sealed class LinuxLocales(Func<string, string?> variable)
{
    public static LinuxLocales Current { get; set; } = new(Environment.GetEnvironmentVariable);

    /// <summary>A name such as "de-AT"; empty for the plain locale, which is that of programs.</summary>
    public string Dates => First("LC_ALL", "LC_TIME", "LANG");

    /// <summary>That of the texts, or another that the player also reads.</summary>
    public string LanguageAmong(Func<SystemLanguage, bool> isSpoken)
    {
        string main = First("LC_ALL", "LC_MESSAGES", "LANG");
        string[] preferred = main == "" ? [] : (variable("LANGUAGE") ?? "").Split(':');
        string? first = preferred.Select(NameOf).FirstOrDefault(locale => isSpoken(SystemLanguage.Of(locale)));

        // A bare "es" doesn't tell Spain from Mexico, but the country of the locale beside it does.
        return first is null ? main : first.Contains('-') ? first : $"{first}-{DesktopFacts.CountryOf(main)}";
    }

    string First(params string[] names) =>
        NameOf(names.Select(variable).FirstOrDefault(value => value is { Length: > 0 }) ?? "");

    // From one such as "de_AT.UTF-8" or "ca_ES@valencia".
    static string NameOf(string locale)
    {
        string name = locale.Split('.', '@')[0];
        return name is "C" or "POSIX" ? "" : name.Replace('_', '-');
    }
}
