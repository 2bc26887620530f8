namespace Lanternloft.Server;

/// <summary>What the game takes for a server of its own. All of them share one port, each below its own path.</summary>
interface IService
{
    /// <summary>The setting by which the game finds it, such as "contentOrigin".</summary>
    string Setting { get; }

    /// <summary>Without slashes.</summary>
    string Root { get; }

    /// <summary>Statements that create its tables in the <see cref="Database"/>, where they are missing.</summary>
    string? Schema => null;

    /// <param name="routes">Those below <see cref="Root"/>.</param>
    void Map(IEndpointRouteBuilder routes);
}
