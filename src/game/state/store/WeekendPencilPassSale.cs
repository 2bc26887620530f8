namespace Lanternloft.State;

public enum WeekendPencilPassPitch { Weekend, NonstopHours }

/// <summary>The weekend pencil pass is on sale from Friday to Sunday.</summary>
public static class WeekendPencilPassSale
{
    public static bool IsOn(GameDate today) => DayOf(today) is DayOfWeek.Friday or DayOfWeek.Saturday or DayOfWeek.Sunday;

    public static bool IsLastDay(GameDate today) => DayOf(today) == DayOfWeek.Sunday;

    /// <summary>The start of the coming Monday, which on a Monday is today.</summary>
    public static StandardTime End(GameDate today) => today.AddDays((DayOfWeek.Monday - DayOf(today) + 7) % 7).StartOfDay();

    public static WeekendPencilPassPitch Pitch(GameDate today) =>
        DayOf(today) == DayOfWeek.Friday ? WeekendPencilPassPitch.Weekend : WeekendPencilPassPitch.NonstopHours;

    static DayOfWeek DayOf(GameDate date) => date.ToLocal().DayOfWeek;
}
