namespace Lanternloft.App;

public static class LaunchMoments
{
    /// <summary>When the process began, in milliseconds of <see cref="Clocks.RealNow"/>, and so below 0.</summary>
    public static double Start =>
        Clocks.RealNow * 1000 - (Platform.Facts.MillisecondsSinceBoot - Platform.Facts.ProcessStartMilliseconds);
}
