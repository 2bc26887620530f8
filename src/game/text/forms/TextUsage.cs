namespace Lanternloft.Text;

/// <summary>How a variable becomes text. The game adds usages of its own through <see cref="ITextVarMaster"/>.</summary>
public enum TextUsage : uint
{
    /// <summary>The number itself, so that a plural can count it.</summary>
    Identity = 0x9b619a84,

    /// <summary>A string in which nothing counts as a tag.</summary>
    Literal = 0x436cf743,

    /// <summary>Seconds, as "2d 5h".</summary>
    TimeWithHours = 0x0fa62938,

    /// <summary>Seconds, as "1d 5h", but only "2d" from two days on.</summary>
    Time = 0xdb50f7b5,

    /// <summary>Seconds, as "04:59" or "01:04:59".</summary>
    TimeNumeric = 0x30d56043,

    /// <summary>Seconds, in the largest whole unit only.</summary>
    TimePrimeUnit = 0x7f1a3b41,

    MonthNameLong = 0x17e9495e,
    MonthNameShort = 0x2c89b39c,
    MonthDayNumeric = 0x56e6615b,
    MonthDay = 0x75a74aef,

    /// <summary>A <see cref="StandardTime"/>, in local time.</summary>
    DateTimeNumeric = 0x415009a7,

    /// <summary>A <see cref="GameDate"/>.</summary>
    DateShort = 0xf4442843,
}

public static class TextUsageUtils
{
    extension(TextFormBuilder builder)
    {
        public TextFormBuilder Var(int number) => builder.Var(TextUsage.Identity, number);
        public TextFormBuilder Var(string text) => builder.Var(TextUsage.Literal, text);
        public TextFormBuilder Var_DateShort(GameDate date) => builder.Var(TextUsage.DateShort, date.Val);
        public TextFormBuilder Var_MonthNameLong(Month month) => builder.Var(TextUsage.MonthNameLong, (int)month);
    }

    public static TextForm Time_WithHours(Second time) => TextForm.Var(TextUsage.TimeWithHours, time.Val);

    public static TextForm SetVar1Value(this ref TextForm form, Second time) => form = form with { Var1Value = time.Val };

    public static bool IsVarType_Second(this TextUsage usage) =>
        usage is TextUsage.TimeWithHours or TextUsage.Time or TextUsage.TimeNumeric or TextUsage.TimePrimeUnit;
}
