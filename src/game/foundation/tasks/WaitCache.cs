namespace Lanternloft.Foundation;

/// <summary>Waits that routines share, so that a ticking timer allocates none.</summary>
public static class WaitCache
{
    public static RoutineWait _1S { get; } = RoutineWait.Seconds(1);

    public static RoutineWait _100MS { get; } = RoutineWait.Seconds(0.1f);
}
