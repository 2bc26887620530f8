using Lanternloft.Baker;
using Lanternloft.Text;

namespace Lanternloft.Trials;

/// <summary>
/// Measures how wide each language's own sentences run in its fonts, for the width factors of <see cref="FontThemeTable"/>.
/// </summary>
public sealed class FacesTrial : ITrial
{
    // Less than one letter in a line of the usual 35.
    const int ToleranceMilli = 25;

    const int FewestLetters = 40;

    public string Name => "faces";

    public string Summary => "the width factors of the font themes, as listed and as measured";

    public bool Run(string[] arguments, TextWriter report)
    {
        using var session = new DrawingSession(new(540, 960), fillsPixels: false);
        var context = new BakeContext(new(Path.Combine(Checkout.Root, "assets")), EnglishTexts.Root);
        var english = new EnglishTexts(context);
        bool allAgree = true;
        foreach (Lang lang in Enum.GetValues<Lang>())
        {
            string[] sample = SentencesOf(new Translation(context, english, lang));
            report.Write($"{lang,-20}{sample.Length,5} lines");
            foreach (TextRoleType role in (TextRoleType[])[TextRoleType.Header, TextRoleType.MainText])
            {
                int listed = FontFaceDef.Of(lang, role).WidthMilli;
                int measured = WidthMilli(sample, FontThemeProvider.StyleOf(lang, role));
                report.Write($"  {role} {listed,4}, measured {measured,4}");
                allAgree &= Math.Abs(listed - measured) <= ToleranceMilli;
            }
            report.WriteLine();
        }
        return allAgree;
    }

    /// <summary>The translated lines that are long enough to be broken, and are drawn as they are written.</summary>
    static string[] SentencesOf(Translation translation) =>
    [
        .. translation.Lines.Where(line => line.English.Text.Length >= FewestLetters)
            .Select(line => line.Own?.Text).OfType<string>().Where(text => !text.ContainsAny('{', '<', '\n')),
    ];

    static int WidthMilli(string[] sample, FontStyle style)
    {
        double drawn = sample.Sum(text => TextLayout.Measure(new(text, style.Font, TextLengthCalculator.MilliPerEm)).X);
        long guessed = sample.Sum(text => TextLengthCalculator.SumCharWidthMilli(text));
        return (int)Math.Round(1000 * drawn * style.FontSizeMultiplier / guessed);
    }
}
