using System.Runtime.InteropServices;

namespace Lanternloft.Trials;

/// <summary>Draws the <see cref="Swarm"/> into an off-screen picture, in a headless OpenGL context of its own.</summary>
abstract unsafe class SwarmPainter : IDisposable
{
    static bool _fillsPixels;

    int _frame;

    /// <param name="fillsPixels">
    /// Without a graphics card, shading and filling take nearly all of the processor's time. If this is false, the driver
    /// gets every upload and every change of state, but the calls that clear and draw go nowhere.
    /// </param>
    protected SwarmPainter(bool fillsPixels)
    {
        _fillsPixels = fillsPixels;
        Gpu.Stop();
        Gpu.Start(FindGlFunction);
    }

    protected HostSession Session { get; } = new(new() { Headless = true, WindowSize = new(Swarm.Width, Swarm.Height) });

    public void DrawNextFrame()
    {
        Draw(_frame++);
        Gpu.Gl.Finish();
    }

    /// <summary>The last frame, row by row from the bottom.</summary>
    public abstract Color32[] ReadPicture();

    public virtual void Dispose() => Session.Dispose();

    protected abstract void Draw(int frame);

    protected static nint FindGlFunction(string name) => !_fillsPixels && name is ("glClear" or "glDrawElements")
        ? (nint)(delegate* unmanaged<void>)&GoNowhere
        : NativeWindow.FindGlFunction(name);

    [UnmanagedCallersOnly]
    static void GoNowhere()
    {
    }
}
