using System.Globalization;
using static Lanternloft.Foundation.Month;

namespace Lanternloft.Tests.Foundation;

public sealed class CalendarTests
{
    static readonly DateTime _march7 = new(2024, 3, 7, 21, 5, 9);

    [Theory]
    [InlineData(January, November, February, true)]
    [InlineData(November, November, February, true)]
    [InlineData(February, November, February, false)]
    [InlineData(April, March, May, true)]
    [InlineData(March, March, March, false)]
    public void Month_ranges_are_half_open_and_cross_new_year(Month month, Month start, Month end, bool isInside) =>
        Assert.Equal(isInside, month.IsInRange(start, end));

    [Fact]
    public void Months_go_round()
    {
        Assert.Equal((January, December, November), (December.Next(), January.Prev(), January.Prev(14)));
        Assert.Equal(new DateTime(2025, 1, 1, 21, 5, 9), _march7.ForwardTo(January).D1());

        int nearest = 5;
        Assert.False(MonthUtils.UpdateMinCyclicDistance(March, February, ref nearest));
        Assert.True(MonthUtils.UpdateMinCyclicDistance(December, February, ref nearest));
        Assert.Equal(2, nearest);
    }

    [Fact]
    public void The_first_and_the_last_month_print_their_names() => Assert.Equal("January December", $"{January} {December}");

    [Fact]
    public void A_month_day_is_stored_with_its_month_in_the_low_byte()
    {
        Assert.Equal(0x0703, MonthDay.FromDateTime(_march7).Val);
        Assert.Equal(MonthDay.FromDateTime(_march7), MonthDay.FromHash(0x0703));
    }

    [Theory]
    [InlineData(-5, true, "00:00")]
    [InlineData(59, true, "00:59")]
    [InlineData(59, false, "00:00:59")]
    [InlineData(3600, true, "01:00:00")]
    [InlineData(443_045, false, "123:04:05")]
    public void Countdowns_show_hours_where_needed(int seconds, bool optionalHour, string text) =>
        Assert.Equal(text, new Second(seconds).Str_HHMMSS(optionalHour));

    [Theory]
    [InlineData("+1w2d", "+9d")]
    [InlineData("-90s", "-1m30s")]
    [InlineData(" +26h ", "+1d2h")]
    [InlineData("-0m", "+0s")]
    [InlineData("+", null)]
    [InlineData("1d", null)]
    [InlineData("+1d1w", null)]
    [InlineData("+1234567s", null)]
    public void Spans_are_read_and_written_in_units(string text, string? written) =>
        Assert.Equal(written, SpanText.TryParse(text, out TimeSpan span) ? SpanText.Format(span) : null);

    [Theory]
    [InlineData("M/d/yyyy", "/", "3/7/24", "3/7", 0)]
    [InlineData("dd.MM.yyyy", ".", "07.03.24", "7.3", 0)]
    [InlineData("d MMM yyyy", "-", "07-03-24", "7-3", 0)]
    [InlineData("d.MM.yyyy 'г'.", ".", "7.03.24 г.", "7.3", 0)]
    [InlineData("g MM", "/", "24/03/07", "3/7", 0)]
    [InlineData("d/M/yy", "", "7/3/24", "7/3", 1)]
    [InlineData("M/yy", "/", "3/24", "3/7", 1)]
    [InlineData("d/M/yy 'open", "/", "24/03/07", "7/3", 1)]
    public void Dates_follow_the_device_in_digits_and_complain_once(
        string pattern, string separator, string date, string monthDay, int complaints)
    {
        using var log = new LogCapture();
        var culture = (CultureInfo)CultureInfo.InvariantCulture.Clone();
        (culture.DateTimeFormat.ShortDatePattern, culture.DateTimeFormat.DateSeparator) = (pattern, separator);
        var dates = new CultureDates(culture);

        for (int i = 0; i < 2; i++)
            Assert.Equal((date, monthDay), (dates.ShortDate(_march7), dates.MonthAndDay(MonthDay.FromDateTime(_march7))));
        Assert.Equal(complaints, log.Messages.Count);
    }
}
