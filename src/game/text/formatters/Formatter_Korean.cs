namespace Lanternloft.Text;

/// <summary>Chooses a particle by the last sound of the word before it: <c>{0}{0:josa~을|를}</c>.</summary>
sealed class Formatter_Korean() : FormatterBase(Lang.Korean.Plural())
{
    const char FirstSyllable = '\uAC00', LastSyllable = '\uD7A3';
    const int FinalsPerVowel = 28, RieulFinal = 8;

    /// <summary>The consonant that a syllable ends in.</summary>
    enum Final : byte { None, Rieul, Other }

    protected override string? DoFormat(string format, object arg) =>
        format.StartsWith("josa~", StringComparison.Ordinal) ? SelectJosa(format, Plain(arg)) : null;

    static string SelectJosa(string format, string word)
    {
        var (afterConsonant, afterVowel) = FormatterUtils.TwoForms(format);
        Final final = LastSounding(word) is { } letter ? FinalOf(letter) : Final.None;
        bool soundsOpen = final == Final.None || (final == Final.Rieul && afterConsonant == "으" + afterVowel);
        return soundsOpen ? afterVowel : afterConsonant;
    }

    static char? LastSounding(string word)
    {
        for (int i = word.Length - 1; i >= 0; i--)
        {
            char letter = word[i];
            if (letter == '>' && word.LastIndexOf('<', i) is >= 0 and var tagStart) i = tagStart;
            else if (char.IsAsciiLetterOrDigit(letter) || IsSyllable(letter) || letter is '%' or '°' or '℃') return letter;
        }
        return null;
    }

    static bool IsSyllable(char letter) => letter is >= FirstSyllable and <= LastSyllable;

    // A digit ends as its Korean number word does.
    static Final FinalOf(char letter) => letter switch
    {
        '1' or '7' or '8' => Final.Rieul,
        '0' or '3' or '6' => Final.Other,
        _ when !IsSyllable(letter) => Final.None,
        _ => ((letter - FirstSyllable) % FinalsPerVowel) switch { 0 => Final.None, RieulFinal => Final.Rieul, _ => Final.Other },
    };
}
