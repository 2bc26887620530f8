using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Lanternloft.Engine;

/// <summary>
/// Notices that the X server is gone or has taken the window away. Xlib would end the process on the spot, with the game
/// unsaved. On other systems SDL reports the loss as a request to quit.
/// </summary>
sealed unsafe class DisplayWatch
{
    static volatile bool _isLost;

    public bool IsLost => _isLost;

    /// <returns>Null where there is nothing to watch, or Xlib is too old to let the process live.</returns>
    public static DisplayWatch? Start(SDL_Window* window)
    {
        nint display = SDL_GetPointerProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_X11_DISPLAY_POINTER, 0);
        if (display == 0 || !NativeLibrary.TryLoad("libX11.so.6", out nint xlib)) return null;
        if (!NativeLibrary.TryGetExport(xlib, "XSetIOErrorExitHandler", out nint setExitHandler)) return null;

        nint setBreakHandler = NativeLibrary.GetExport(xlib, "XSetIOErrorHandler");
        nint setRefusalHandler = NativeLibrary.GetExport(xlib, "XSetErrorHandler");
        ((delegate* unmanaged<delegate* unmanaged<nint, int>, nint>)setBreakHandler)(&OnBreak);
        ((delegate* unmanaged<delegate* unmanaged<nint, nint, int>, nint>)setRefusalHandler)(&OnRefusal);
        ((delegate* unmanaged<nint, delegate* unmanaged<nint, nint, void>, nint, void>)setExitHandler)(display, &StayAlive, 0);
        return new DisplayWatch();
    }

    [UnmanagedCallersOnly]
    static int OnBreak(nint display) => NoteLoss();

    [UnmanagedCallersOnly]
    static int OnRefusal(nint display, nint error) => NoteLoss();

    [UnmanagedCallersOnly]
    static void StayAlive(nint display, nint data) { }

    static int NoteLoss()
    {
        _isLost = true;
        return 0;
    }
}
