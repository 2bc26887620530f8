namespace Lanternloft.Foundation;

public enum Month : byte
{
    January = 1, February, March, April, May, June, July, August, September, October, November, December,

    First = January,
    Last = December,
}

/// <summary>Months as a ring: January follows December.</summary>
public static class MonthUtils
{
    const int Count = 12;

    public static int Val(this Month month) => (int)month;

    public static int Idx(this Month month) => (int)month - 1;

    public static Month FromIdx(int index) => (Month)(index + 1);

    public static string Str(this Month month) => month.Val().Strm();

    public static string D2(this Month month) => month.Val().D2();

    public static bool IsValid(this Month month) => month is >= Month.First and <= Month.Last;

    /// <summary>The local midnight that begins the month.</summary>
    public static DateTime FirstLDay(this Month month, int year) => new(year, month.Val(), 1, 0, 0, 0, DateTimeKind.Local);

    public static Month Next(this Month month, int steps = 1) => FromIdx(Numeric.ModPositive(month.Idx() + steps, Count));

    public static Month Prev(this Month month, int steps = 1) => month.Next(-steps);

    public static Month GetMonth(this DateTime time) => (Month)time.Month;

    /// <summary>From <paramref name="start"/> up to, but not including, <paramref name="end"/>, also across New Year.</summary>
    public static bool IsInRange(this Month month, Month start, Month end) =>
        CyclicDistance(start, month) < CyclicDistance(start, end);

    /// <summary>Adds whole months until the time lies in <paramref name="month"/>; none when it already does.</summary>
    public static DateTime ForwardTo(this DateTime time, Month month) => time.AddMonths(CyclicDistance(time.GetMonth(), month));

    /// <summary>The months to go forward, from 0 to 11.</summary>
    public static int CyclicDistance(Month from, Month to) => Numeric.ModPositive(to.Val() - from.Val(), Count);

    /// <summary>Raises <paramref name="best"/> to the distance, and tells whether it did.</summary>
    public static bool UpdateMaxCyclicDistance(Month from, Month to, ref int best) =>
        Math.Max(best, CyclicDistance(from, to)).CmpSet(ref best);

    /// <summary>Lowers <paramref name="best"/> to the distance, and tells whether it did.</summary>
    public static bool UpdateMinCyclicDistance(Month from, Month to, ref int best) =>
        Math.Min(best, CyclicDistance(from, to)).CmpSet(ref best);

    public static int Val(this DayOfMonth day) => (int)day;

    public static string Str(this DayOfMonth day) => day.Val().Strm();

    public static string D2(this DayOfMonth day) => day.Val().D2();

    /// <summary>The same time of day on the first of the month.</summary>
    public static DateTime D1(this DateTime time) => time.AddDays(1 - time.Day);
}

/// <summary>A day's number within its month, from 1 to 31.</summary>
public enum DayOfMonth : byte;

/// <summary>A day of any year, such as a birthday.</summary>
public readonly record struct MonthDay(Month Month, DayOfMonth Day)
{
    public MonthDay(ushort value) : this((Month)(byte)value, (DayOfMonth)(value >> 8)) { }

    /// <summary>The stored form: the month in the low byte, the day in the high one.</summary>
    public ushort Val => Numeric.PackU16((byte)Day, (byte)Month);

    public static MonthDay FromHash(ushort value) => new(value);

    public static MonthDay FromDateTime(DateTime time) => new(time.GetMonth(), (DayOfMonth)time.Day);

    public static MonthDay FromStandardTime(StandardTime time) => FromDateTime(time.ToLocal());

    public override int GetHashCode() => Val;

    public override string ToString() => $"{Month.D2()}/{Day.D2()}";
}
