using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;
using SDL;
using Os = System.OperatingSystem;

namespace Lanternloft.Engine;

public sealed record DesktopFacts(string VersionName = "1.0.00X", int BuildCode = 1) : IDeviceFacts
{
    const string DeviceIdKey = "engine.device-id";

    public string EngineVersion =>
        $"{typeof(DesktopFacts).Assembly.GetName().Version?.ToString(3)} on .NET {Environment.Version}";

    public string OperatingSystem => RuntimeInformation.OSDescription;

    public string Platform => Os.IsWindows() ? "Windows" : Os.IsMacOS() ? "macOS" : "Linux";

    public string Model => $"{Platform} desktop ({RuntimeInformation.OSArchitecture})";

    public string DeviceName => Environment.MachineName;

    public string DeviceId
    {
        get
        {
            if (PrefStore.Get(DeviceIdKey, "") is { Length: > 0 } stored) return stored;

            string id = Guid.NewGuid().ToString("N");
            PrefStore.Set(DeviceIdKey, id);
            PrefStore.Save();
            return id;
        }
    }

    public int MemoryMB => SDL3.SDL_GetSystemRAM();

    public int GraphicsMemoryMB => 0;

    public string GraphicsVersion => Gpu.Version;

    public string GraphicsDevice => Gpu.Device;

    public SystemLanguage Language => SystemLanguage.Of(CultureInfo.CurrentUICulture.Name);

    public string Country => CountryOf(DeviceCulture.Current.Name);

    public long MillisecondsSinceBoot => Environment.TickCount64;

    public long ProcessStartMilliseconds
    {
        get
        {
            using var process = Process.GetCurrentProcess();
            return MillisecondsSinceBoot - (long)(TimeProvider.System.GetUtcNow() - process.StartTime).TotalMilliseconds;
        }
    }

    internal static string CountryOf(string locale) =>
        locale.Split('-').Skip(1).FirstOrDefault(part => part.Length == 2)?.ToUpperInvariant() ?? "";
}
