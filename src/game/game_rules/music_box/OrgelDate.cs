namespace Lanternloft.GameRules;

/// <summary>A day of the music-box calendar. It is numbered like a <see cref="GameDate"/>, but begins at 07:00.</summary>
public readonly record struct OrgelDate(ushort Val) : IComparable<OrgelDate>
{
    public GameDate CalendarDay => new(Val);

    public static Day operator -(OrgelDate a, OrgelDate b) => a.CalendarDay - b.CalendarDay;
    public static bool operator <(OrgelDate a, OrgelDate b) => a.Val < b.Val;
    public static bool operator >(OrgelDate a, OrgelDate b) => a.Val > b.Val;
    public static bool operator <=(OrgelDate a, OrgelDate b) => a.Val <= b.Val;
    public static bool operator >=(OrgelDate a, OrgelDate b) => a.Val >= b.Val;

    public static OrgelDate FromCalendarDay(GameDate day) => new(day.Val);
    public static OrgelDate FromTime(StandardTime time) => FromLocal(time.ToLocal());

    /// <summary>A moment outside the calendar is logged and gives its first or last day.</summary>
    public static OrgelDate FromLocal(DateTime local)
    {
        bool isStillYesterday = local.Hour < OrgelPeriod.Sun.UnlockHour() && local.Date > DateTime.MinValue;
        return FromCalendarDay(GameDate.FromLocal(local.Date.AddDays(isStillYesterday ? -1 : 0)));
    }

    public static ushort FlatNullable(OrgelDate? date) => date?.Val ?? 0;
    public static OrgelDate? UnflatNullable(ushort flat) => flat == 0 ? null : new OrgelDate(flat);

    public Month CalcMonth() => CalendarDay.CalcMonth();
    public OrgelDate AddDays(int days) => new((ushort)(Val + days));

    public int CompareTo(OrgelDate other) => Val.CompareTo(other.Val);
    public override string ToString() => CalendarDay.ToString();
}
