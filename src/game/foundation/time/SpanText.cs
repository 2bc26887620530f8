using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Lanternloft.Foundation;

/// <summary>Signed spans of time as testers type them: "+1d2h", "-30m".</summary>
public static class SpanText
{
    static Regex Pattern => field ??= new(
        "^([+-])(?:([0-9]{1,6})w)?(?:([0-9]{1,6})d)?(?:([0-9]{1,6})h)?(?:([0-9]{1,6})m)?(?:([0-9]{1,6})s)?$");

    /// <summary>Fractions of a second are dropped.</summary>
    public static string Format(TimeSpan span)
    {
        var text = new StringBuilder(span < TimeSpan.Zero ? "-" : "+");
        foreach (var (amount, unit) in new[] { (span.Days, 'd'), (span.Hours, 'h'), (span.Minutes, 'm'), (span.Seconds, 's') })
        {
            if (amount != 0) text.Append(Math.Abs(amount)).Append(unit);
        }
        return text.Length > 1 ? $"{text}" : $"{text}0s";
    }

    /// <summary>Reads a sign, then at least one of weeks, days, hours, minutes and seconds, in that order.</summary>
    public static bool TryParse(string text, out TimeSpan span)
    {
        span = TimeSpan.Zero;
        Match match = Pattern.Match(text.Trim());
        if (match.Length < "+1s".Length) return false;

        span = new TimeSpan(Amount(2) * 7 + Amount(3), Amount(4), Amount(5), Amount(6));
        if (match.ValueSpan[0] == '-') span = -span;
        return true;

        int Amount(int group) =>
            match.Groups[group] is { Success: true } digits ? int.Parse(digits.ValueSpan, CultureInfo.InvariantCulture) : 0;
    }
}
