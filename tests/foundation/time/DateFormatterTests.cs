namespace Lanternloft.Tests.Foundation;

[Collection(typeof(SharedState))]
public sealed class DateFormatterTests : IDisposable
{
    readonly Func<bool> _language = DateFormatter.LanguageIsCjk;

    public void Dispose() => DateFormatter.LanguageIsCjk = _language;

    [Fact]
    public void East_Asian_languages_put_the_year_first_on_any_device()
    {
        DateFormatter.LanguageIsCjk = () => true;
        var time = new DateTime(2024, 3, 7, 21, 5, 9);

        Assert.Equal("24/03/07 21:05:09", DateFormatter.FormatDateTimeNumeric(time));
        Assert.Equal("3/7", DateFormatter.FormatMonthDayNumeric(MonthDay.FromDateTime(time)));
    }
}
