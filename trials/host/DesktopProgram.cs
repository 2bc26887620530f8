using System.Diagnostics;

namespace Lanternloft.Trials;

public static class DesktopProgram
{
    static readonly string _path = Path.Combine(AppContext.BaseDirectory, "Lanternloft.Desktop.dll");

    /// <summary>Starts the built game as a process that finds no display. Its error stream is the caller's to read.</summary>
    public static Process Start(params string[] arguments)
    {
        var start = new ProcessStartInfo("dotnet", [_path, .. arguments]) { RedirectStandardError = true };
        start.Environment.Remove("DISPLAY");
        start.Environment["WAYLAND_DISPLAY"] = "none";
        return Process.Start(start)!;
    }
}
