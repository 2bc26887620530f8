namespace Lanternloft.Engine;

/// <summary>Shows web pages to the player. Only HTTP and HTTPS addresses are opened, and the game's own pages.</summary>
public interface IWebPages
{
    /// <summary>Opens the page in the player's browser. A failure is logged and gives false.</summary>
    bool Open(string url);

    /// <summary>Opens the page in a browser inside the game; false where there is none.</summary>
    bool TryOpenInApp(string url) => false;
}
