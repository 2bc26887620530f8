namespace Lanternloft.Trials;

/// <summary>A device's clock that only frames move on, and that a careless owner sets to any time.</summary>
sealed class MonkeyClock(Func<double> seconds) : TimeProvider
{
    static readonly DateTimeOffset _earliest = new(2025, 1, 1, 0, 0, 0, TimeSpan.Zero), _latest = _earliest.AddYears(8);

    DateTimeOffset _start = new(2025, 5, 14, 10, 0, 0, TimeSpan.Zero);
    TimeZoneInfo _zone = TimeZoneInfo.Utc;

    /// <summary>The game reads it when it starts.</summary>
    public override TimeZoneInfo LocalTimeZone => _zone;

    public override DateTimeOffset GetUtcNow() => _start.AddSeconds(seconds());

    public void Travel(TimeSpan offset) => _zone = TimeZoneInfo.CreateCustomTimeZone("Away", offset, null, null);

    public void Jump(TimeSpan by)
    {
        DateTimeOffset now = GetUtcNow() + by;
        if (now > _earliest && now < _latest) _start += by;
    }
}
