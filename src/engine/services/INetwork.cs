using System.Net;

namespace Lanternloft.Engine;

public interface INetwork
{
    /// <summary>Whether the machine is on any network, not whether a server answers. Cheap enough for every frame.</summary>
    bool IsReachable { get; }

    /// <summary>The addresses of a host, found on a worker thread; none when it is unknown.</summary>
    Task<IPAddress[]> LookUpAsync(string host, CancellationToken cancel = default);
}
