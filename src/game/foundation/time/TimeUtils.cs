namespace Lanternloft.Foundation;

public static class TimeUtils
{
    /// <summary>The last two digits of the year.</summary>
    public static int Y2(this DateTime time) => time.Year % 100;

    /// <summary>The first local midnight after <paramref name="now"/> that begins the month.</summary>
    public static DateTime NextFirstOfMonth(DateTime now, Month month)
    {
        DateTime local = Chrono.ToLocal(now);
        DateTime thisYear = month.FirstLDay(local.Year);
        return thisYear > local ? thisYear : month.FirstLDay(local.Year + 1);
    }
}
