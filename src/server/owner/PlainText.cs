using System.Globalization;
using System.Text;

namespace Lanternloft.Server;

/// <summary>Texts that come from devices and end up in the owner's terminal, which some characters steer or turn around.</summary>
static class PlainText
{
    /// <summary>Leaves out control characters, marks that change the direction of what follows, and whatever has no shape.</summary>
    /// <param name="keeps">Those that may stay all the same.</param>
    public static string Of(string text, string keeps = "")
    {
        var plain = new StringBuilder(text.Length);
        foreach (Rune letter in text.EnumerateRunes())
            if (!IsHidden(letter) || keeps.Contains($"{letter}", StringComparison.Ordinal)) plain.Append(letter);
        return plain.ToString();
    }

    static bool IsHidden(Rune letter) => Rune.GetUnicodeCategory(letter) is UnicodeCategory.Control or UnicodeCategory.Format
        or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator
        or UnicodeCategory.PrivateUse or UnicodeCategory.OtherNotAssigned;
}
