namespace Lanternloft.Text;

/// <summary>How a language chooses among the forms of a counted word.</summary>
public enum PluralRule : byte { One, ZeroOrOne, EastSlavic, Polish, Romanian, Czech, None }

public static class PluralRules
{
    /// <summary>Which form goes with the count. Without a count it is the last.</summary>
    public static int PluralForm(this PluralRule rule, long? count)
    {
        bool isFew = count % 10 is >= 2 and <= 4 && count % 100 is not (>= 12 and <= 14);
        return rule switch
        {
            PluralRule.One => count == 1 ? 0 : 1,
            PluralRule.ZeroOrOne => count is 0 or 1 ? 0 : 1,
            PluralRule.EastSlavic => count % 10 == 1 && count % 100 != 11 ? 0 : isFew ? 1 : 2,
            PluralRule.Polish => count == 1 ? 0 : isFew ? 1 : 2,
            PluralRule.Romanian => count == 1 ? 0 : count == 0 || count % 100 is >= 1 and <= 19 ? 1 : 2,
            PluralRule.Czech => count == 1 ? 0 : count is >= 2 and <= 4 ? 1 : 2,
            PluralRule.None => 0,
            _ => throw new ArgumentOutOfRangeException(nameof(rule), rule, "There is no such plural rule."),
        };
    }

    public static int FormCount(this PluralRule rule) => rule.PluralForm(count: null) + 1;

    /// <summary>The rule that a line asks for with <c>plural@polish~</c>.</summary>
    public static PluralRule RuleNamed(ReadOnlySpan<char> name) => name switch
    {
        "one" => PluralRule.One,
        "zeroOrOne" => PluralRule.ZeroOrOne,
        "eastSlavic" => PluralRule.EastSlavic,
        "polish" => PluralRule.Polish,
        "romanian" => PluralRule.Romanian,
        "czech" => PluralRule.Czech,
        "none" => PluralRule.None,
        _ => throw new FormatException($"No plural rule `{name}`"),
    };
}
