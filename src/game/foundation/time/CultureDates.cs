using System.Globalization;

namespace Lanternloft.Foundation;

/// <summary>One culture's numeric dates. What is wrong with the culture's data is logged once and replaced.</summary>
sealed class CultureDates
{
    readonly CultureInfo _culture;
    (string Separator, bool MonthComesFirst)? _monthDay;
    bool _shortDateFailed;

    public CultureDates(CultureInfo culture)
    {
        _culture = culture;
        string pattern = culture.DateTimeFormat.ShortDatePattern.Replace("yyyy", "yy").Replace("yyy", "yy");
        ShortPattern = DateFormatter.IsNumeric(pattern) ? pattern : DateFormatter.NumericInOrder(pattern);
        if (culture.DateTimeFormat.DateSeparator is { Length: > 0 } separator) Gregorian.DateSeparator = separator;
    }

    public string ShortPattern { get; }

    public DateTimeFormatInfo Gregorian { get; } = (DateTimeFormatInfo)DateTimeFormatInfo.InvariantInfo.Clone();

    public static string YearFirst(DateTime time) => $"{time.Y2():D2}/{time.Month:D2}/{time.Day:D2}";

    public string ShortDate(DateTime time)
    {
        try
        {
            if (!_shortDateFailed) return time.ToString(ShortPattern, Gregorian);
        }
        catch (FormatException error)
        {
            L.E(error);
            _shortDateFailed = true;
        }
        return YearFirst(time);
    }

    public string MonthAndDay(MonthDay date)
    {
        var (separator, monthComesFirst) = _monthDay ??= (ReadSeparator(), MonthComesFirst());
        var (month, day) = (date.Month.Str(), date.Day.Str());
        return monthComesFirst ? month + separator + day : day + separator + month;
    }

    string ReadSeparator()
    {
        if (_culture.DateTimeFormat.DateSeparator == "") L.E($"Date separator is empty in current culture: {_culture.Name}");
        return Gregorian.DateSeparator;
    }

    bool MonthComesFirst()
    {
        int month = PlaceOf('M'), day = PlaceOf('d');
        return day < 0 || month < day;
    }

    int PlaceOf(char letter)
    {
        int place = ShortPattern.IndexOf(letter);
        if (place < 0) L.E($"Short date format does not contain '{letter}': {ShortPattern} ({_culture.Name})");
        return place;
    }
}
