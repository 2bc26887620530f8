namespace Lanternloft.Foundation;

/// <summary>
/// Frame time that ignores the time scale and never jumps, however long the game was away. It stands within a frame.
/// </summary>
public static class HeldClock
{
    static double _now;

    public static float Now => (float)_now;

    public static float Step { get; private set; }

    /// <summary>Sets the clock to 0 and makes it run. Called once, before the first scene.</summary>
    public static void Init()
    {
        (_now, Step) = (0, 0);
        GameLoop.Prepend(typeof(HeldClock), LoopPhase.EarlyUpdate, Tick);
    }

    static void Tick()
    {
        Step = float.MinNumber(Clocks.UnscaledStep, Clocks.MaxStep);
        _now += Step;
    }
}
