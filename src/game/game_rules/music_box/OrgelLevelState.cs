namespace Lanternloft.GameRules;

public enum OrgelLevelAccessibility : byte { Locked, Unlocked, Completed }

public readonly record struct OrgelLevelState(OrgelLevel Level, OrgelLevelAccessibility Accessibility)
{
    public bool IsLocked() => Accessibility == OrgelLevelAccessibility.Locked;
    public bool IsCompleted() => Accessibility == OrgelLevelAccessibility.Completed;
}
