namespace Lanternloft.Trials;

static class TrialArguments
{
    /// <summary>For trials that take "[COUNT] [SEED (1)]".</summary>
    public static (int Count, ulong Seed) CountAndSeed(string[] arguments, int usualCount) =>
        (arguments is [var count, ..] ? int.Parse(count) : usualCount, arguments is [_, var seed, ..] ? ulong.Parse(seed) : 1);
}
