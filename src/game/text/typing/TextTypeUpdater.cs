namespace Lanternloft.Text;

/// <summary>The clock of a text that is being typed: it says when the next character appears.</summary>
/// <param name="text">Without tags.</param>
public struct TextTypeUpdater(string text, float normalDelay, float punctuationDelay, float initialDelay)
{
    const string Punctuation = "!,.?…、。！，？";

    float _delay = initialDelay;
    int _charIndex;

    /// <summary>How many of the label's quads are typed.</summary>
    public int QuadCount { get; private set; }

    public readonly bool IsDone => _charIndex >= (text?.Length ?? 0);

    /// <summary>Types at most one character, and answers whether it is one that can be seen.</summary>
    public bool Update(float seconds)
    {
        if ((_delay -= seconds) > 0) return false;

        for (; !IsDone && TextInvisibles.DrawsNothing(text[_charIndex]); _charIndex++) QuadCount++;
        if (IsDone) return false;

        char typed = text[_charIndex++];
        _delay += Punctuation.Contains(typed) && !IsDone ? punctuationDelay : normalDelay;
        if (!TextLayout.HasQuad(typed)) return false;

        QuadCount++;
        return typed is not ('\u3000' or '\u00A0');
    }
}
