namespace Lanternloft.Trials;

/// <summary>When a simulated player opens the music box, and how impatient they are.</summary>
/// <param name="Hours">The hours of the day at which they may come by, in rising order.</param>
/// <param name="Chance">How likely they are to do so each time.</param>
/// <param name="AdsPerVisit">How many levels they play ahead of time, each behind an ad.</param>
/// <param name="CatchesUpFirst">Whether boxes that were left midway come before the one of this week.</param>
public sealed record MusicBoxHabit(string Name, int[] Hours, float Chance, int AdsPerVisit = 0, bool CatchesUpFirst = false)
{
    public static readonly MusicBoxHabit Daily = new("daily", [7, 17], Chance: 1);
    public static readonly MusicBoxHabit Sporadic = new("sporadic", [0, 6, 7, 16, 23], Chance: 0.2f);
    public static readonly MusicBoxHabit Tidy = Sporadic with { Name = "tidy", CatchesUpFirst = true };
    public static readonly MusicBoxHabit Hasty = new("hasty", [6, 9, 21], Chance: 1, AdsPerVisit: 1);

    public static IReadOnlyList<MusicBoxHabit> All => [Daily, Sporadic, Tidy, Hasty];
}
