namespace Lanternloft.Tests;

/// <summary>
/// While it lives, all stages share one window. That spares a test of many stages half its time, which would go into sending
/// the same pictures to each new OpenGL context. Make it before the first stage, in a test that is not async.
/// </summary>
sealed class KeptWindow : IDisposable
{
    readonly NativeWindow _window = new(new HostOptions { Headless = true });

    public KeptWindow()
    {
        Gpu.Start(NativeWindow.FindGlFunction);
        Current = _window;
    }

    public static NativeWindow? Current { get; private set; }

    public void Dispose()
    {
        Current = null;
        Gpu.Stop();
        _window.Dispose();
        GameWindow.Reset();
    }
}
