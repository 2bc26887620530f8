using Lanternloft.Text;

namespace Lanternloft.Tests.Text;

public class FormatterTests
{
    static readonly int[] _counts = [-1, 0, 1, 2, 4, 5, 11, 12, 19, 20, 21, 22, 101, 112, 120];

    [Theory]
    [InlineData(Lang.English, "b b a b b b b b b b b b b b b")]
    [InlineData(Lang.French, "b a a b b b b b b b b b b b b")]
    [InlineData(Lang.Russian, "c c a b b c c c c c a b a c c")]
    [InlineData(Lang.Polish, "c c a b b c c c c c c b c c c")]
    [InlineData(Lang.Romanian, "c b a b b b b b b c c c b b c")]
    [InlineData(Lang.Czech, "c c a b b c c c c c c c c c c")]
    [InlineData(Lang.Korean, "a a a a a a a a a a a a a a a")]
    public void Each_language_counts_in_its_own_way(Lang lang, string forms) =>
        Assert.Equal(forms, string.Join(' ', _counts.Select(count => Format(lang, "{0:plural~a|b|c}", count))));

    [Theory]
    [InlineData(Lang.English, "{0:plural@polish~a|b|c}", 22, "b")]
    [InlineData(Lang.English, "{0:plural~a|b}", "1", "a")]
    [InlineData(Lang.English, "{0:plural~a|b}", "many", "b")]
    [InlineData(Lang.English, "cat{0:plural~|s}", 1, "cat")]
    [InlineData(Lang.German, "{0:N0}", 12345, "12,345")]
    [InlineData(Lang.English, "{0:gender~he|she} {0:case~gen}", "Bo", "he Bo")]
    [InlineData(Lang.Korean, "{0:josa~을|를}", "리프", "를")]
    [InlineData(Lang.Korean, "{0:josa~을|를}", "<b>사람</b>!", "을")]
    [InlineData(Lang.Korean, "{0:josa~을|를}", "연필", "을")]
    [InlineData(Lang.Korean, "{0:josa~을|를}", 3, "을")]
    [InlineData(Lang.Korean, "{0:josa~을|를}", 9, "를")]
    [InlineData(Lang.Korean, "{0:josa~을|를}", "Abc", "를")]
    [InlineData(Lang.Korean, "{0:josa~을|를}", "?", "를")]
    [InlineData(Lang.Korean, "{0:josa~으로|로}", "연필", "로")]
    [InlineData(Lang.Korean, "{0:josa~으로|로}", "탑", "으로")]
    public void A_specifier_chooses_its_word_by_the_argument(Lang lang, string line, object argument, string expected) =>
        Assert.Equal(expected, Format(lang, line, argument));

    [Fact]
    public void A_name_brings_its_gender_its_cases_and_its_sound()
    {
        var name = new NameArg("Opal", reading: "Opul", female: true, genitive: "Opali");

        Assert.Equal("f Opali Opal c", Format(Lang.Polish, "{0:gender~m|f} {0:case~gen} {0:case~dat} {0:plural~a|b|c}", name));
        Assert.Equal("Opal'un", Format(Lang.Turkish, "{0}'{0:sh~n}", name));
    }

    [Fact]
    public void The_Turkish_genitive_harmonises_with_the_last_vowel() => Assert.Equal(
        ["nin", "in", "ın", "nin", "ın", "un", "ün", "nin", "ın"],
        "Ali Mehmet Kemal Tony Koray Ufuk Öz B Brr".Split(' ').Select(name => Format(Lang.Turkish, "{0:sh~n}", name)));

    [Theory]
    [InlineData(Lang.Russian, "plural~a|b", "A EastSlavic plural needs form 3, got 2 in `plural~a|b`")]
    [InlineData(Lang.English, "plural@Polish~a", "No plural rule `Polish`")]
    [InlineData(Lang.English, "gender~a|b|c", "A gender spec takes two forms, got 3 in `gender~a|b|c`")]
    [InlineData(Lang.English, "case~voc", "No case `voc` in `case~voc`")]
    [InlineData(Lang.Korean, "josa~을", "A josa spec takes two forms, got 1 in `josa~을`")]
    public void A_malformed_specifier_is_named(Lang lang, string format, string message) =>
        Assert.Equal(message, Assert.Throws<FormatException>(() => Format(lang, $"{{0:{format}}}", new NameArg("Bo"))).Message);

    static string Format(Lang lang, string line, object argument) => string.Format(Formatter.Get(lang), line, argument);
}
