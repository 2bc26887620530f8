namespace Lanternloft.Engine;

/// <summary>Decides how long to rest between frames.</summary>
sealed class FramePace
{
    /// <summary>For a window that can be seen, while the player works in another.</summary>
    public const int BackgroundRate = 20;

    const int DefaultRate = 60;

    // Where the monitor sets the pace, resting only guards against a driver that promised to wait and does not.
    const double HeadStartOnMonitor = 0.9;

    double _due;

    /// <param name="refreshRate">0 when unknown.</param>
    public static double SecondsPerFrame(int targetRate, double refreshRate, bool waitsForMonitor)
    {
        double rate = targetRate < 1 ? DefaultRate : targetRate;
        if (refreshRate <= 0 || rate < Math.Round(refreshRate)) return 1 / rate;

        return (waitsForMonitor ? HeadStartOnMonitor : 1) / refreshRate;
    }

    /// <summary>Oversleeping is made up for in the next rest, but frames that were missed are not caught up on.</summary>
    public double RestAfterFrame(double now, double secondsPerFrame)
    {
        _due = Math.Max(_due + secondsPerFrame, now);
        return _due - now;
    }
}
