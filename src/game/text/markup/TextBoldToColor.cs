namespace Lanternloft.Text;

/// <summary>Turns bold spans into coloured ones.</summary>
public static class TextBoldToColor
{
    const string Bold = "<b>", BoldEnd = "</b>", ColorEnd = "</color>";

    public static void Apply(ref TextEdit text, Color24 color)
    {
        ReadOnlySpan<char> rest = text.Span;
        if (rest.IndexOf(Bold) < 0) return;

        Span<char> colorStart = stackalloc char["<color=#FFFFFF>".Length];
        "<color=#FFFFFF>".CopyTo(colorStart);
        Convert.TryToHexString([color.R, color.G, color.B], colorStart["<color=#".Length..], out _);

        TextBuffer result = text.Scratch.RentBuilder();
        for (bool isBold = false; rest.IndexOf(isBold ? BoldEnd : Bold) is >= 0 and var at; isBold = !isBold)
        {
            result.Append(rest[..at]);
            result.Append(isBold ? ColorEnd : colorStart);
            rest = rest[(at + (isBold ? BoldEnd : Bold).Length)..];
        }
        result.Append(rest);
        text.CopyFrom(result.Span);
        text.Scratch.Return(result);
    }
}
