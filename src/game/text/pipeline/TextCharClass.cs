namespace Lanternloft.Text;

public static class TextCharClass
{
    /// <summary>As of Unicode 15.1, like all tables of the text code; version 16 added three Balinese signs.</summary>
    public static bool IsPunctuation(char unit) => char.IsPunctuation(unit) && unit is not ('\u1B4E' or '\u1B4F' or '\u1B7F');
}

/// <summary>The two units that only say where a line may end.</summary>
public static class TextInvisibles
{
    public const char ZeroWidthSpace = '\u200B';
    public const char SoftHyphen = '\u00AD';

    public static bool DrawsNothing(char unit) => unit is ZeroWidthSpace or SoftHyphen;

    public static int DrawnLength(ReadOnlySpan<char> text) => text.Length - text.Count(ZeroWidthSpace) - text.Count(SoftHyphen);
}
