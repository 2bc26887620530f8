namespace Lanternloft.Foundation;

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
