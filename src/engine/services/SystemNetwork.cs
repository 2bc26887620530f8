using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Lanternloft.Engine;

public sealed class SystemNetwork : INetwork
{
    const long AnswerHoldsMilliseconds = 1000;

    long _askAgainAt;

    public bool IsReachable
    {
        get
        {
            if (Environment.TickCount64 < _askAgainAt) return field;

            _askAgainAt = Environment.TickCount64 + AnswerHoldsMilliseconds;
            return field = IsAnyInterfaceUp();
        }
    }

    public async Task<IPAddress[]> LookUpAsync(string host, CancellationToken cancel = default)
    {
        try
        {
            return await Dns.GetHostAddressesAsync(host, cancel);
        }
        catch (Exception error) when (error is SocketException or ArgumentException)
        {
            return [];
        }
    }

    static bool IsAnyInterfaceUp()
    {
        try
        {
            return NetworkInterface.GetIsNetworkAvailable();
        }
        catch (NetworkInformationException)
        {
            return true;   // a sandbox may hide the interfaces; a request will tell
        }
    }
}
