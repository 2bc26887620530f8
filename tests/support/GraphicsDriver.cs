using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Lanternloft.Tests;

/// <summary>
/// The driver is unloaded with each window, and each time that it is loaded it takes a thread-local key for good. A process has
/// 1,024 of them; after that the driver writes into the runtime's, and the next thread that ends takes the process down.
/// </summary>
static class GraphicsDriver
{
    static bool _isKept;

    /// <summary>Call it while a window is open.</summary>
    public static void KeepLoaded()
    {
        if (!OperatingSystem.IsLinux() || !_isKept.ToTrue()) return;

        using var process = Process.GetCurrentProcess();
        foreach (ProcessModule module in process.Modules)
            if (module.ModuleName.Contains(".so")) NativeLibrary.TryLoad(module.FileName, out _);
    }
}
