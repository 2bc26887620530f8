using Lanternloft.State;

namespace Lanternloft.Services;

/// <summary>
/// Opens the makers' pages: at their addresses in the settings, or else, but for the community, the copies that come with the game.
/// Each answers false if no browser took the page, which the player must then be told.
/// </summary>
public static class LinkOpener
{
    /// <summary>No community comes with the game: whoever runs one names its page.</summary>
    public static bool HasCommunity => ServiceSettings.Current.CommunityPage is not null;

    public static bool OpenCommunity() => InAppBrowser.View(ServiceSettings.Current.CommunityPage!);

    public static bool OpenPrivacyPolicy() => InAppBrowser.View(ServiceSettings.Current.PrivacyPage ?? OwnPage("privacy"));

    /// <param name="fragment">A browser keeps it on the device, and it is never logged.</param>
    public static bool OpenSupport(string languageTag, string fragment)
    {
        string page =
            ServiceSettings.Current.SupportPage is { } site ? $"{site.TrimEnd('/')}/{languageTag}/" : OwnPage("support");
        return InAppBrowser.Open($"{page}#{fragment}");
    }

    // A browser cannot look into the game's bundles.
    static string OwnPage(string name)
    {
        Unpack("style", ".css");
        return new Uri(Unpack(name, ".html")).AbsoluteUri;
    }

    static string Unpack(string name, string extension)
    {
        string path = Path.Combine(SystemBrowser.OwnPages, name + extension);
        if (BuiltIn.Get<RawAsset>($"pages/{name}") is { } file) SafeIO.Attempt(() => SafeFile.Write(path, file.Bytes));
        return path;
    }
}
