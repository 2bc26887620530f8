using Lanternloft.Lines;
using Lanternloft.Text;
using static Lanternloft.Text.TextKeyShortcuts;

namespace Lanternloft.Trials;

/// <summary>
/// Measures how wide each language's sample runs in its fonts, for the width factors of <see cref="FontThemeTable"/>.
/// </summary>
public sealed class FacesTrial : ITrial
{
    const int ToleranceMilli = 10;

    public string Name => "faces";

    public string Summary => "the width factors of the font themes, as listed and as measured";

    public bool Run(string[] arguments, TextWriter report)
    {
        using var session = new DrawingSession(new(540, 960), fillsPixels: false);
        bool allAgree = true;
        foreach (Lang lang in Enum.GetValues<Lang>())
        {
            LangPack.ClearCache(lang);
            string sample = LangPack.Text(TK(Sample.Paragraph)) + LangPack.Text(TK(Sample.Title));
            report.Write($"{lang,-20}");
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

    static int WidthMilli(string sample, FontStyle style)
    {
        float drawn = TextLayout.Measure(new TextRequest(sample, style.Font, TextLengthCalculator.MilliPerEm)).X;
        return (int)MathF.Round(1000 * drawn * style.FontSizeMultiplier / TextLengthCalculator.SumCharWidthMilli(sample));
    }
}
