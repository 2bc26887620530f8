namespace Lanternloft.Baker;

/// <summary>Guesses what a mistyped name was meant to be.</summary>
static class NearestName
{
    /// <summary>The text <c> Did you mean 'X'?</c> to put behind a sentence, or nothing when no name is near.</summary>
    public static string Hint(string wrong, IEnumerable<string> known) =>
        Find(wrong, known) is { } name ? $" Did you mean '{name}'?" : "";

    public static string? Find(string wrong, IEnumerable<string> known) => known
        .Select(name => (Name: name, Slips: Slips(wrong.ToUpperInvariant(), name.ToUpperInvariant())))
        .Where(guess => guess.Slips <= Math.Max(1, Math.Max(wrong.Length, guess.Name.Length) / 2))
        .OrderBy(guess => guess.Slips).ThenBy(guess => guess.Name, StringComparer.Ordinal)
        .Select(guess => guess.Name).FirstOrDefault();

    /// <summary>How many letters must be added, dropped, changed or swapped with their neighbour.</summary>
    static int Slips(string a, string b)
    {
        var slips = new int[a.Length + 1, b.Length + 1];
        for (int i = 0; i <= a.Length; i++)
        {
            for (int j = 0; j <= b.Length; j++)
            {
                if (i == 0 || j == 0)
                {
                    slips[i, j] = i + j;
                    continue;
                }

                int changed = slips[i - 1, j - 1] + (a[i - 1] == b[j - 1] ? 0 : 1);
                slips[i, j] = Math.Min(changed, Math.Min(slips[i - 1, j], slips[i, j - 1]) + 1);
                if (i > 1 && j > 1 && a[i - 1] == b[j - 2] && a[i - 2] == b[j - 1])
                    slips[i, j] = Math.Min(slips[i, j], slips[i - 2, j - 2] + 1);
            }
        }
        return slips[a.Length, b.Length];
    }
}
