namespace Lanternloft.Text;

/// <summary>Writes a duration in at most two units, such as "1h 20m".</summary>
public static class TimeSpanFormatter
{
    const int Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;

    /// <summary>The lines of the textset TimeUnit.</summary>
    enum Unit { Days, Hours, Minutes, Seconds }

    /// <param name="dropHourAfterDay">Shows whole days only, from two days on.</param>
    public static string FormatTimeSpan(Second time, bool dropHourAfterDay) => time.Val switch
    {
        < Minute and var seconds => Amount(Math.Max(0, seconds), Unit.Seconds),
        < Hour and var seconds => Amounts(seconds / Minute, Unit.Minutes, seconds % Minute),
        < 10 * Hour and var seconds => Amounts(seconds / Hour, Unit.Hours, seconds % Hour / Minute),
        < Day + Hour and var seconds => Amount(seconds / Hour, Unit.Hours),
        >= 2 * Day and var seconds when dropHourAfterDay => Amount(seconds / Day, Unit.Days),
        var seconds => Amounts(seconds / Day, Unit.Days, seconds % Day / Hour),
    };

    /// <summary>The largest whole unit only.</summary>
    public static string FormatPrime(Second time)
    {
        if (time.Val < 0) L.E($"Value is less than 0: {time}");

        return time.Val switch
        {
            >= Day => Amount(time.Val / Day, Unit.Days),
            >= Hour => Amount(time.Val / Hour, Unit.Hours),
            >= Minute => Amount(time.Val / Minute, Unit.Minutes),
            _ => Amount(Math.Max(0, time.Val), Unit.Seconds),
        };
    }

    /// <summary>After how many seconds a countdown that shows this time should look again.</summary>
    /// <param name="wait">A shared wait of that length, where there is one.</param>
    public static float RoughUpdateInterval(Second time, out RoutineWait? wait)
    {
        wait = time.Val > Minute ? null : WaitCache._100MS;
        return time.Val switch { > Day => 60, > Hour => 5, > Minute => 0.5f, _ => 0.1f };
    }

    public static TextArray GetUnitTexts() => LangPack.Textset(TextsetId.TimeUnit).Texts;

    static string Amount(int count, Unit unit) => $"{count}{GetUnitTexts()[(int)unit]}";

    static string Amounts(int count, Unit unit, int ofNextUnit) => ofNextUnit == 0
        ? Amount(count, unit)
        : Amount(count, unit) + (LangPack.Lang.HasSpace() ? " " : "") + Amount(ofNextUnit, unit + 1);
}
