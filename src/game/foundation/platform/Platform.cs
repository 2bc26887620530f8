namespace Lanternloft.Foundation;

/// <summary>What the game asks of the device that it runs on. Main thread only.</summary>
public static class Platform
{
    public static IDeviceFacts Facts => EngineHost.Options.Device;

    public static IClipboard Clipboard => EngineHost.Options.Clipboard;

    public static IPictureShare Pictures => EngineHost.Options.Pictures;
    public static IHaptics Haptics => EngineHost.Options.Haptics;

    public static ILaunchScreen LaunchScreen => EngineHost.Options.LaunchScreen;

    /// <summary>The store that installed the game; null when there is none or it cannot be found out.</summary>
    public static string? GetInstallerPackageName()
    {
        try
        {
            return Facts.Installer is { Length: > 0 } name ? name : null;
        }
        catch (Exception e)
        {
            L.E(e);
            return null;
        }
    }
}
