using System.Text;

namespace Lanternloft.Text;

/// <summary>How long a text should stay, so that a player who looks up can read it.</summary>
public static class ReadingTime
{
    const float LookUpSeconds = 0.6f, LetterSeconds = 0.055f;

    // A sign of Chinese, Japanese or Korean says as much as two or three letters.
    const float SignSeconds = 0.13f;
    const int FirstSign = 0x1100;

    public static float SecondsOf(string text)
    {
        float seconds = LookUpSeconds;
        foreach (Rune letter in text.EnumerateRunes()) seconds += letter.Value < FirstSign ? LetterSeconds : SignSeconds;
        return seconds;
    }
}
