using System.Text;
using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.Lines;
using Lanternloft.Text;
using Lanternloft.Trials;

namespace Lanternloft.Tests.Text;

[Collection(typeof(SharedState))]
public class TextResolverTests
{
    static readonly TextKey _cats = TK(Sample.Plural), _twoVariables = TK(AscensionUI.Tier_Name_Format_Short);

    [Fact]
    public void A_form_is_its_line_with_its_variables_or_one_variable_alone()
    {
        AssertSays("Locked", TK(Common.Label_Locked));
        AssertSays("1 cat is asleep", Form(_cats).Var(1));
        AssertSays("1200 cats are asleep", Form(_cats).Var(1200));
        AssertSays("40 -2", Form(_twoVariables).Var(40).Var(-2));
        AssertSays("<\u200Bb> 7", Form(_twoVariables).Var("<b>").Var(7));
        AssertSays("5", new TextForm(5));
        AssertSays("a<\u200Bb {0}", TextForm.Literal("a<b {0}"));
        Assert.Throws<InvalidOperationException>(() => Form(_cats).Var(1).Var(2).Var(3));
    }

    [Fact]
    public void A_form_that_lacks_a_variable_says_nothing()
    {
        AssertSays("", default);
        AssertSays("", new(_cats, TextUsage.Identity));
        AssertSays("", new(_twoVariables, TextUsage.Identity, TextUsage.Identity, Var1Value: 1));
        AssertSays("", Form(default).Var(1).Var(2));
    }

    [Fact]
    public void An_unknown_usage_shows_as_an_error_and_is_logged_once()
    {
        using var log = new LogCapture();

        AssertSays("ERROR", TextForm.Var((TextUsage)77, 0));
        AssertSays("ERROR (3)", TextForm.Var((TextUsage)77, 3));
        log.AssertOnly("No text provider for usage: 77");
    }

    [Fact]
    public void Counting_allocates_nothing()
    {
        var text = new StringBuilder(64);
        int count = 1000;

        Assert.Equal(0, Allocations.Of(() => TextResolver.Append(text.Clear(), TextForm.Formatted(_cats, count++))));
    }

    [Theory]
    [InlineData(-3, "0s", "0s")]
    [InlineData(45, "45s", "45s")]
    [InlineData(120, "2m", "2m")]
    [InlineData(125, "2m 5s", "2m 5s")]
    [InlineData(3659, "1h", "1h")]
    [InlineData(35_999, "9h 59m", "9h 59m")]
    [InlineData(36_060, "10h", "10h")]
    [InlineData(89_999, "24h", "24h")]
    [InlineData(90_061, "1d 1h", "1d 1h")]
    [InlineData(172_799, "1d 23h", "1d 23h")]
    [InlineData(176_400, "2d", "2d 1h")]
    [InlineData(259_200, "3d", "3d")]
    public void A_duration_has_at_most_two_units(int seconds, string time, string withHours)
    {
        AssertSays(time, TextForm.Var(TextUsage.Time, seconds));
        AssertSays(withHours, TextUsageUtils.Time_WithHours(new(seconds)));
    }

    [Theory]
    [InlineData(Lang.English, TextUsage.TimePrimeUnit, 7199, "1h")]
    [InlineData(Lang.English, TextUsage.TimeNumeric, 299, "04:59")]
    [InlineData(Lang.Japanese, TextUsage.Time, 3725, "1時間2分")]
    [InlineData(Lang.German, TextUsage.Time, 3725, "1 h 2 min")]
    [InlineData(Lang.Polish, TextUsage.MonthNameLong, 10, "Październik")]
    [InlineData(Lang.Russian, TextUsage.MonthNameShort, 5, "май")]
    public void A_variable_is_said_in_the_language(Lang lang, TextUsage usage, int value, string expected)
    {
        using var language = new InLanguage(lang);

        AssertSays(expected, TextForm.Var(usage, value));
    }

    [Theory]
    [InlineData(Lang.English, "en-US", "May 9")]
    [InlineData(Lang.English, "en-GB", "9 May")]
    [InlineData(Lang.German, "en-US", "9. Mai")]
    [InlineData(Lang.Russian, "ru-RU", "9 мая")]
    [InlineData(Lang.Korean, "en-GB", "5월 9일")]
    [InlineData(Lang.Japanese, "ja-JP", "5月9日")]
    public void A_day_is_written_in_the_language_s_order(Lang lang, string culture, string expected)
    {
        using var language = new InLanguage(lang);

        Assert.Equal(expected, MonthDayFormatter.Format(new(Month.May, (DayOfMonth)9), culture));
    }

    [Theory]
    [InlineData(Lang.Russian, CatType.Normal, "Это любимая подушка Гренки.")]
    [InlineData(Lang.French, CatType.Artist, "Ocre est contente de son coussin.")]
    [InlineData(Lang.Korean, CatType.Normal, "토스트가 가장 좋아하는 쿠션이에요.")]
    [InlineData(Lang.Turkish, CatType.Normal, "Bu, Tost’un en sevdiği minder.")]
    public void A_cat_s_name_follows_the_grammar(Lang lang, CatType cat, string expected)
    {
        using var language = new InLanguage(lang);

        AssertSays(expected, Form(TK(Sample.CatName)).Var_CatName(cat));
    }

    static void AssertSays(string expected, TextForm form)
    {
        Assert.Equal(expected, TextResolver.Resolve(form));
        Assert.Equal(expected, TextResolver.Append(new(), form).ToString());
    }
}
