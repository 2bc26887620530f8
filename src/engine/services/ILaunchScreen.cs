namespace Lanternloft.Engine;

/// <summary>What the window shows until the game has something to show.</summary>
public interface ILaunchScreen
{
    /// <summary>The engine shows this before anything is loaded.</summary>
    IHostLayer? Picture { get; }

    /// <summary>Hides the picture for the rest of the process; later calls do nothing.</summary>
    void Release();
}
