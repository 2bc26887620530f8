namespace Lanternloft.GameRules;

public readonly record struct MissionProgressSummary(int Current, int Target)
{
    public bool IsFulfilled() => Current >= Target;
    public bool NotFulfilled() => !IsFulfilled();
    public bool ShowsCount() => Target > 1;
    public string GetDisplayString() => $"{Current} / {Target}";
}
