using System.Globalization;

namespace Lanternloft.Foundation;

/// <summary>A signed count of whole seconds.</summary>
public readonly record struct Second(int Val) : IComparable<Second>
{
    public static Second _0S => new(0);
    public static Second _1S => new(1);
    public static Second _1M => new(60);
    public static Second _10M => new(600);
    public static Second _1H => new(3600);
    public static Second _1D => new(86_400);
    public static Second _1W => new(604_800);

    public bool E0 => Val == 0;

    public bool GT0 => Val > 0;

    public bool LE1D => this <= _1D;

    public bool GE2W => this >= _1W * 2;

    public static Second Trunc(float seconds) => new((int)seconds);

    public static Second FromTimeSpanCeiling(TimeSpan span) => new(span.TotalSeconds.Ceiling());

    public void Deconstruct(out int hours, out int minutes, out int seconds) =>
        (hours, minutes, seconds) = (Val / 3600, Val / 60 % 60, Val % 60);

    /// <summary>A countdown's text, which stops at zero.</summary>
    /// <param name="optionalHour">Leaves the hours out while less than one remains.</param>
    public string Str_HHMMSS(bool optionalHour = false)
    {
        var (hours, minutes, seconds) = GT0 ? this : _0S;
        return optionalHour && hours == 0 ? $"{minutes:D2}:{seconds:D2}" : $"{hours:D2}:{minutes:D2}:{seconds:D2}";
    }

    public int CompareTo(Second other) => Val.CompareTo(other.Val);

    public override string ToString() => Val.ToString(CultureInfo.InvariantCulture);

    public static explicit operator Second(int seconds) => new(seconds);
    public static explicit operator Second(uint seconds) => new((int)seconds);
    public static explicit operator Second(TimeSpan span) => new((int)span.TotalSeconds);
    public static explicit operator int(Second seconds) => seconds.Val;
    public static Second operator +(Second a, Second b) => new(a.Val + b.Val);
    public static Second operator -(Second a, Second b) => new(a.Val - b.Val);
    public static Second operator *(Second seconds, int times) => new(seconds.Val * times);
    public static float operator /(Second a, Second b) => (float)a.Val / b.Val;
    public static bool operator <(Second a, Second b) => a.Val < b.Val;
    public static bool operator >(Second a, Second b) => a.Val > b.Val;
    public static bool operator <=(Second a, Second b) => a.Val <= b.Val;
    public static bool operator >=(Second a, Second b) => a.Val >= b.Val;
}
