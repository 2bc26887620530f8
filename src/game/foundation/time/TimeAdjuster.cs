using System.Globalization;

namespace Lanternloft.Foundation;

/// <summary>Makes the game's clock run on from a chosen moment, for launches that test a certain date.</summary>
/// <param name="origin">The chosen moment, UTC or local.</param>
/// <param name="offsetSec">The clock shows the origin plus these seconds at the moment the adjuster is made.</param>
public sealed class TimeAdjuster(DateTime origin, float offsetSec = 0)
{
    readonly TimeSpan _systemToOrigin = Chrono.ToUtc(origin) - Chrono.SystemUtcNow();

    public DateTime Origin => origin;

    public float OffsetSec => offsetSec;

    public DateTime Adjust(DateTime systemTime) => (systemTime + _systemToOrigin).AddSeconds(OffsetSec);

    public override string ToString() =>
        string.Create(CultureInfo.InvariantCulture, $"(origin={Origin}, offset={OffsetSec:F1}s)");
}
