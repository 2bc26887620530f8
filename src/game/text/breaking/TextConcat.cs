using static Lanternloft.Text.TextLengthCalculator;

namespace Lanternloft.Text;

/// <summary>Joins the lines that a translator typed, if any of them is too long, so that they can be broken anew.</summary>
public static class TextConcat
{
    public static void Apply(ref TextEdit text, byte concatThreshold_En)
    {
        if (!text.Span.Contains('\n')) return;

        TextBuffer plain = text.Edit();
        RichTextStripper.Replacement tags = RichTextStripper.Strip(plain, text.Scratch);
        if (WidestLine(plain.Span) * text.WidthFactor >= concatThreshold_En * MicroPerChar)
            plain.Span.Replace('\n', LangUtils.DefaultWhitespace(text.Lang));
        RichTextStripper.Restore(tags, plain, text.Scratch);
    }

    static long WidestLine(ReadOnlySpan<char> text)
    {
        long widest = 0;
        foreach (Range line in text.Split('\n'))
            widest = Math.Max(widest, SumCharWidthMilli(text[line]));
        return widest;
    }
}
