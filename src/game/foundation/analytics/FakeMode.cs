namespace Lanternloft.Foundation;

/// <summary>Silences all telemetry, for a launch with a throw-away player.</summary>
public static class FakeMode
{
    public static bool Active { get; set; }
}
