namespace Lanternloft.Text;

/// <summary>The languages of the game. The values are stored, so a new one goes at the end.</summary>
public enum Lang : byte
{
    English, French, German, SpanishMexico, ChineseSimplified, Japanese, Korean, Portuguese, Turkish, Russian, Indonesian,
    Italian, ChineseTraditional, Polish, Dutch, Ukrainian, Vietnamese, SpanishSpain, Romanian, Czech, Swedish, Norwegian,
    Finnish, Danish,
}
