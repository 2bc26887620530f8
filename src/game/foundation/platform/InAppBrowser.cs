namespace Lanternloft.Foundation;

/// <summary>Shows web pages, and says whether that worked. Nothing here throws: a page that cannot be shown is logged.</summary>
public static class InAppBrowser
{
    /// <summary>Opens the page inside the game where the device can, else in the player's browser.</summary>
    public static bool Open(string url)
    {
        if (TryOpenInApp(url)) return true;

        EngineLog.Write(LogKind.Message, $"No in-app browser, falling back to the browser app - url={ForLog(url)}");
        return View(url);
    }

    public static bool TryOpenInApp(string url) => Try(pages => pages.TryOpenInApp(url));

    /// <summary>Opens the page in the player's browser.</summary>
    public static bool View(string url) => Try(pages => pages.Open(url));

    /// <inheritdoc cref="SystemBrowser.ForLog"/>
    public static string ForLog(string url) => SystemBrowser.ForLog(url);

    static bool Try(Func<IWebPages, bool> open)
    {
        try
        {
            return open(EngineHost.Options.WebPages);
        }
        catch (Exception e)
        {
            L.E(e);
            return false;
        }
    }
}
