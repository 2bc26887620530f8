namespace Lanternloft.Text;

public static class TextLiteral
{
    /// <summary>Puts a space without width behind every opening angle bracket, so that nothing in the text is a tag.</summary>
    public static string Escape(string text) => text.Replace("<", "<\u200B", StringComparison.Ordinal);
}
