using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Lanternloft.Text;

/// <summary>The specifiers <c>gender~</c>, <c>case~</c> and <c>plural~</c>.</summary>
public static class FormatterUtils
{
    const string Plural = "plural";

    public static bool TryProcessName(string format, object arg, [NotNullWhen(true)] out string? result)
    {
        result = format.Split('~', 2) switch
        {
            ["gender", _] => arg is NameArg { Female: true } ? TwoForms(format).Second : TwoForms(format).First,
            ["case", var name] when arg is NameArg named =>
                named.InCase(name) ?? throw new FormatException($"No case `{name}` in `{format}`"),
            ["case", _] => arg.ToString(),
            _ => null,
        };
        return result is not null;
    }

    public static bool TryProcessPlural(string format, object arg, PluralRule rule, [NotNullWhen(true)] out string? result)
    {
        result = IsPlural(format) ? SelectPlural(format, CountOf(arg), rule).ToString() : null;
        return result is not null;
    }

    public static bool IsPlural(ReadOnlySpan<char> format) =>
        format.StartsWith(Plural + "~") || (format.StartsWith(Plural + "@") && format.Contains('~'));

    /// <summary>The rule that a plural specifier names, or else the language's.</summary>
    public static PluralRule RuleOf(ReadOnlySpan<char> format, PluralRule ofLanguage) =>
        format[Plural.Length..format.IndexOf('~')] is ['@', .. var name] ? PluralRules.RuleNamed(name) : ofLanguage;

    public static ReadOnlySpan<char> SelectPlural(ReadOnlySpan<char> format, long? count, PluralRule ofLanguage)
    {
        PluralRule rule = RuleOf(format, ofLanguage);
        ReadOnlySpan<char> forms = format[(format.IndexOf('~') + 1)..];
        int wanted = rule.PluralForm(count), passed = 0;
        foreach (Range form in forms.Split('|'))
        {
            if (passed++ == wanted) return forms[form];
        }
        throw new FormatException($"A {rule} plural needs form {wanted + 1}, got {passed} in `{format}`");
    }

    public static long? CountOf(object arg) => arg switch
    {
        int count => count,
        long count => count,
        string text => long.TryParse(text, CultureInfo.InvariantCulture, out long count) ? count : null,
        NameArg => null,
        _ => throw new ArgumentException($"A plural spec needs a count, got {arg.GetType()}", nameof(arg)),
    };

    internal static (string First, string Second) TwoForms(string format)
    {
        int mark = format.IndexOf('~');
        string[] forms = format[(mark + 1)..].Split('|');
        return forms is [var first, var second]
            ? (first, second)
            : throw new FormatException($"A {format[..mark]} spec takes two forms, got {forms.Length} in `{format}`");
    }
}
