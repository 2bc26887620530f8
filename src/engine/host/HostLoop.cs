using System.Diagnostics;
using SDL;
using static SDL.SDL_EventType;
using static SDL.SDL3;

namespace Lanternloft.Engine;

/// <summary>Drives a session in real time: reads the window's events, runs a frame, rests, until the game quits.</summary>
sealed unsafe class HostLoop(HostSession session)
{
    // Signals and a lost display do not wake a paused game, so it looks up now and then.
    const int PausedWaitMilliseconds = 100;

    readonly ScriptPlayer? _script = session.Options.Script is { } script ? new ScriptPlayer(script, session) : null;
    readonly DeviceEvents _devices = new();
    readonly FramePace _pace = new();
    readonly long _startedAt = Stopwatch.GetTimestamp();

    /// <summary>In a scripted run even the real time counts in frames.</summary>
    public Func<double>? RealClock => _script is null ? null : () => _script.Seconds;

    double Now => Stopwatch.GetElapsedTime(_startedAt).TotalSeconds;

    bool HearsDevices => !session.Window.IsHeadless && _script is null or { HasEnded: true };

    bool GoesOn => !session.WantsToQuit && !session.Window.IsLost;

    public void RunUntilQuit()
    {
        session.IsWatched = _script is null || !session.Window.IsHeadless;
        double lastFrameAt = Now;
        for (ReadEvents(); GoesOn; ReadEvents())
        {
            double now = Now;
            if (_script is null) session.RunFrame(now - lastFrameAt);
            else _script.RunFrame();

            lastFrameAt = now;
            Rest();
        }
        if (session.HasGameQuit) _script?.ReportCutShort();
    }

    void ReadEvents()
    {
        SDL_Event e;
        while (!session.Window.IsLost && SDL_PollEvent(&e))
        {
            if (e.Type is >= SDL_EVENT_WINDOW_FIRST and <= SDL_EVENT_WINDOW_LAST) FramePainter.Wake();

            if (e.Type is SDL_EVENT_QUIT or SDL_EVENT_WINDOW_CLOSE_REQUESTED or SDL_EVENT_TERMINATING)
                session.AskToQuit();
            else if (e.Type is SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED or SDL_EVENT_WINDOW_DISPLAY_CHANGED)
                session.Window.Measure();
            else if (e.Type is >= SDL_EVENT_AUDIO_DEVICE_ADDED and <= SDL_EVENT_AUDIO_DEVICE_FORMAT_CHANGED)
                AudioOutput.OnDevicesChanged();
            else if (HearsDevices)
                Hear(e);
        }
    }

    void Hear(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EVENT_WINDOW_FOCUS_GAINED or SDL_EVENT_WINDOW_FOCUS_LOST:
                session.SetFocus(e.Type == SDL_EVENT_WINDOW_FOCUS_GAINED);
                if (AppEvents.HasFocus) FindMouse();
                break;
            case SDL_EVENT_WINDOW_MINIMIZED or SDL_EVENT_WINDOW_HIDDEN:
                session.SetHidden(true);
                break;
            case SDL_EVENT_WINDOW_RESTORED or SDL_EVENT_WINDOW_MAXIMIZED or SDL_EVENT_WINDOW_SHOWN:
                session.SetHidden(false);
                break;
            case SDL_EVENT_MOUSE_MOTION when !AppEvents.HasFocus:
                break;
            default:
                if (_devices.Translate(e, session.Window.PixelsPerPoint) is { } input) session.Post(input);
                break;
        }
    }

    // It left with the focus, and a trackpad scrolls and pinches without ever moving it.
    void FindMouse()
    {
        if (SDL_GetMouseFocus() is null) return;

        float x, y;
        SDL_GetMouseState(&x, &y);
        Hear(new SDL_Event { motion = new() { type = SDL_EVENT_MOUSE_MOTION, x = x, y = y } });
    }

    void Rest()
    {
        if (AppEvents.IsPaused)
        {
            SDL_WaitEventTimeout(null, PausedWaitMilliseconds);
        }
        else if (_script is null || !session.Window.IsHeadless)
        {
            SDL_DelayNS((ulong)(_pace.RestAfterFrame(Now, SecondsPerFrame()) * 1e9));
        }
    }

    double SecondsPerFrame()
    {
        var (refreshes, seconds) = GameWindow.RefreshRate;
        bool waitsForMonitor = session.Window.WaitsForMonitor && !FramePainter.IsResting;
        int rate = AppEvents.HasFocus ? FrameLoop.TargetRate : FramePace.BackgroundRate;
        return _script is null
            ? FramePace.SecondsPerFrame(rate, (double)refreshes / seconds, waitsForMonitor)
            : InputScript.FrameTime;
    }
}
