using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;

namespace Lanternloft.Engine;

/// <summary>The notes that a desktop shows in a corner of the screen. Any thread may call.</summary>
public interface IDesktopNotes
{
    /// <returns>Whether the player clicked it, where the desktop tells.</returns>
    Task<bool> ShowAsync(string title, string body, bool isQuiet, CancellationToken withdrawn);
}

/// <summary>Shows notes through the system's own program. The words travel as arguments or variables, never as code.</summary>
public sealed class DesktopNotes(string appName) : IDesktopNotes
{
    const string Clicked = "default";

    const string WindowsScript = """
        Add-Type -AssemblyName System.Windows.Forms
        $note = New-Object Windows.Forms.NotifyIcon -Property @{ Icon = [Drawing.SystemIcons]::Information; Visible = $true }
        $note.ShowBalloonTip(8000, $env:NOTE_TITLE, $env:NOTE_BODY, 'None'); Start-Sleep 8; $note.Dispose()
        """;

    public async Task<bool> ShowAsync(string title, string body, bool isQuiet, CancellationToken withdrawn)
    {
        ProcessStartInfo start = Command(title == "" ? appName : title, body, isQuiet);
        start.RedirectStandardOutput = start.RedirectStandardError = start.CreateNoWindow = true;
        try
        {
            using Process program = Process.Start(start)!;
            using CancellationTokenRegistration ending = withdrawn.Register(program.Kill);
            string answer = await program.StandardOutput.ReadToEndAsync(CancellationToken.None).ConfigureAwait(false);
            if (answer.Trim() != Clicked) return false;
        }
        catch (Win32Exception error)
        {
            EngineLog.Warn($"The note '{body}' cannot be shown, since {start.FileName} does not run: {error.Message}");
            return false;
        }
        RaiseWindow();
        return true;
    }

    static unsafe void RaiseWindow()
    {
        SDL3.SDL_RunOnMainThread(&Raise, 0, wait_complete: false);

        [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
        static void Raise(nint _)
        {
            using SDLOpaquePointerArray<SDL_Window>? windows = SDL3.SDL_GetWindows();
            if (windows is { Count: > 0 }) SDL3.SDL_RaiseWindow(windows[0]);
        }
    }

    ProcessStartInfo Command(string title, string body, bool isQuiet)
    {
        if (OperatingSystem.IsWindows())
            return new("powershell", ["-NoProfile", "-Command", WindowsScript])
            { Environment = { ["NOTE_TITLE"] = title, ["NOTE_BODY"] = body } };

        if (OperatingSystem.IsMacOS())
            return new("osascript",
                ["-e", "on run a", "-e", "display notification (item 2 of a) with title (item 1 of a)", "-e", "end run", title, body]);

        return new("notify-send",
            ["--app-name", appName, "--urgency", isQuiet ? "low" : "normal", "--action", $"{Clicked}={appName}", "--", title, body]);
    }
}
