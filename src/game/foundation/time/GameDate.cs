using System.Globalization;

namespace Lanternloft.Foundation;

/// <summary>A day of the player's local calendar, counted from 2020-01-01.</summary>
public readonly record struct GameDate(ushort Val) : IComparable<GameDate>
{
    public static DateTime Origin { get; } = new(2020, 1, 1, 0, 0, 0, DateTimeKind.Local);

    /// <summary>A date outside the range is logged and gives the nearest one inside.</summary>
    public static GameDate FromLocal(DateTime local)
    {
        int days = (local - Origin).Days;
        if (days < 0) L.E("days < Origin.");
        if (days > ushort.MaxValue) L.E("days > ushort.MaxValue");
        return new((ushort)Math.Clamp(days, 0, ushort.MaxValue));
    }

    public static GameDate Today() => FromLocal(Chrono.LocalNow());

    public static GameDate Later(GameDate a, GameDate b) => a > b ? a : b;

    public static GameDate Earlier(GameDate a, GameDate b) => a < b ? a : b;

    public static ushort FlatNullable(GameDate? date) => date?.Val ?? 0;

    public static GameDate? UnflatNullable(ushort value) => value == 0 ? null : new GameDate(value);

    /// <summary>The local midnight that begins this day.</summary>
    public DateTime ToLocal() => Origin.AddDays(Val);

    public GameDate Tomorrow() => AddDays(1);

    public GameDate AddDays(int days) => new((ushort)(Val + days));

    public StandardTime StartOfDay() => StandardTime.FromLocal(ToLocal());

    /// <summary>
    /// How long it is from <paramref name="time"/> until this day begins, rounded up; negative once it has begun.
    /// </summary>
    public Second StartOfDayFrom(DateTime time) => Second.FromTimeSpanCeiling(ToLocal() - Chrono.ToLocal(time));

    /// <inheritdoc cref="StartOfDayFrom(DateTime)"/>
    public Second StartOfDayFrom(StandardTime time) => StartOfDayFrom(time.ToLocal());

    public Second StartOfTomorrowFrom(StandardTime time) => Tomorrow().StartOfDayFrom(time);

    public Month CalcMonth() => ToLocal().GetMonth();

    public MonthDay ToMonthDay() => MonthDay.FromDateTime(ToLocal());

    /// <summary>The next first day of that month after this day; within the month itself, next year's.</summary>
    public GameDate CalcFutureFirstDateOfMonth(Month month) => FromLocal(TimeUtils.NextFirstOfMonth(ToLocal(), month));

    public int CompareTo(GameDate other) => Val.CompareTo(other.Val);

    public override string ToString() => ToLocal().ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    public static explicit operator GameDate(ushort value) => new(value);
    public static explicit operator ushort(GameDate date) => date.Val;
    public static Day operator -(GameDate a, GameDate b) => (Day)(a.Val - b.Val);
    public static bool operator <(GameDate a, GameDate b) => a.Val < b.Val;
    public static bool operator >(GameDate a, GameDate b) => a.Val > b.Val;
    public static bool operator <=(GameDate a, GameDate b) => a.Val <= b.Val;
    public static bool operator >=(GameDate a, GameDate b) => a.Val >= b.Val;
}
