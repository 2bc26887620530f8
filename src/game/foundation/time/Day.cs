namespace Lanternloft.Foundation;

/// <summary>A signed count of days.</summary>
public enum Day : short;

public static class DayUtils
{
    public static Day Val(int days) => (Day)days;

    public static int Val(this Day days) => (int)days;

    public static bool LE30(this Day days) => (int)days <= 30;

    public static bool WithinWeek(this Day days) => (int)days is >= 0 and < 7;
}
