namespace Lanternloft.Foundation;

/// <summary>Whether the device is on a network at all. A request can fail all the same.</summary>
public static class PseudoConnectivity
{
    public static bool IsReachable => EngineHost.Options.Network.IsReachable;

    public static bool NotReachable => !IsReachable;
}
