using System.Globalization;

namespace Lanternloft.Trials;

/// <summary>
/// Stops <see cref="Chrono"/> at a moment and in a zone until it is disposed, for trials and for tests that run alone:
/// <c>using var clock = new FixedClock("2024-03-07 09:30", zoneHours: 9);</c>
/// </summary>
public sealed class FixedClock : TimeProvider, IDisposable
{
    readonly TimeProvider _outer = Chrono.Source;
    DateTimeOffset _now;

    /// <param name="localTime">What the player's clock shows.</param>
    /// <param name="zoneHours">How far that clock is ahead of UTC.</param>
    public FixedClock(string localTime = "2024-03-07 12:00", double zoneHours = 0)
        : this(localTime, TimeZoneInfo.CreateCustomTimeZone("Fixed", TimeSpan.FromHours(zoneHours), null, null)) { }

    public FixedClock(string localTime, TimeZoneInfo zone)
    {
        LocalTimeZone = zone;
        Set(localTime);
        Chrono.Source = this;
    }

    public override TimeZoneInfo LocalTimeZone { get; }

    /// <summary>A text such as "2024-03-07 09:30" as a local time.</summary>
    public static DateTime Local(string time) =>
        DateTime.SpecifyKind(DateTime.Parse(time, CultureInfo.InvariantCulture), DateTimeKind.Local);

    public void Set(string localTime) => _now = new DateTimeOffset(Local(localTime).Ticks, LocalTimeZone.BaseUtcOffset);

    public void Advance(TimeSpan span) => _now += span;

    public void Advance(int seconds) => Advance(TimeSpan.FromSeconds(seconds));

    public override DateTimeOffset GetUtcNow() => _now.ToUniversalTime();

    public void Dispose()
    {
        Chrono.Source = _outer;
        Chrono.SetOverride(TimeSpan.Zero);
        Chrono.ClearAdjuster();
    }
}
