namespace Lanternloft.Foundation;

public static class FrameRate
{
    /// <summary>The frames a second that the game aims at on this display.</summary>
    public static float Running()
    {
        float target = FrameLoop.TargetRate < 1 ? 60 : FrameLoop.TargetRate;
        var (frames, seconds) = GameWindow.RefreshRate;
        return frames > 0 && seconds > 0 ? MathF.Min(target, (float)frames / seconds) : target;
    }
}
