namespace Lanternloft.Engine;

/// <summary>One UTF-16 unit of a text, with what the tags around it have made of it.</summary>
/// <param name="Scale">Its size, as a multiple of the text's size.</param>
readonly record struct StyledChar(char Unit, Letter Letter, float Scale, FontEmphasis Emphasis, Color32 Color, bool IsTag = false)
{
    public const char ZeroWidthSpace = '\u200B';

    /// <summary>To the next letter; in multiples of the text's size, as is <see cref="Advance"/>.</summary>
    public float Kerning { get; init; }

    public float Advance => Letter.Advance(Emphasis) * Scale + Kerning;

    public bool IsSpace => !IsTag && Unit is ' ' or '\t';
    public bool IsLineFeed => !IsTag && Unit is '\n';
    public bool HasQuad => !IsTag && TextLayout.HasQuad(Unit);
}
