using System.Diagnostics;

namespace Lanternloft.Trials;

public static class DesktopProgram
{
    static readonly string _path = Path.Combine(AppContext.BaseDirectory, "Lanternloft.Desktop.dll");

    static readonly string[] _waysToADisplay =
        ["DISPLAY", "WAYLAND_DISPLAY", "WAYLAND_SOCKET", "XDG_RUNTIME_DIR", "SDL_VIDEO_DRIVER", "SDL_VIDEODRIVER"];

    /// <summary>Starts the built game as a process that finds no display. Its error stream is the caller's to read.</summary>
    public static Process Start(params string[] arguments)
    {
        var start = new ProcessStartInfo("dotnet", [_path, .. arguments]) { RedirectStandardError = true };
        foreach (string name in _waysToADisplay) start.Environment.Remove(name);
        return Process.Start(start)!;
    }
}
