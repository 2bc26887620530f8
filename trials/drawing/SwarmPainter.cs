namespace Lanternloft.Trials;

/// <summary>Draws the <see cref="Swarm"/> into an off-screen picture.</summary>
abstract class SwarmPainter(bool fillsPixels) : IDisposable
{
    int _frame;

    protected DrawingSession Session { get; } = new(new(Swarm.Width, Swarm.Height), fillsPixels);

    public void DrawNextFrame()
    {
        Draw(_frame++);
        Gpu.Gl.Finish();
    }

    /// <summary>The last frame, row by row from the bottom.</summary>
    public abstract Color32[] ReadPicture();

    public virtual void Dispose() => Session.Dispose();

    protected abstract void Draw(int frame);
}
