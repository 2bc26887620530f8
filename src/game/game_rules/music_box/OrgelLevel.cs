namespace Lanternloft.GameRules;

/// <summary>A day of a music-box week, from 0 to 6.</summary>
public enum OrgelWeekDay : byte;

/// <summary>Half of a music-box day. Each brings one puzzle.</summary>
public enum OrgelPeriod : byte { Sun, Moon }

/// <summary>One of a week's fourteen puzzles.</summary>
public enum OrgelLevel : byte { First = 0, Last = 13 }

public enum OrgelLevelAccessibility : byte { Locked, Unlocked, Completed }

public readonly record struct OrgelLevelState(OrgelLevel Level, OrgelLevelAccessibility Accessibility)
{
    public bool IsLocked() => Accessibility == OrgelLevelAccessibility.Locked;
    public bool IsCompleted() => Accessibility == OrgelLevelAccessibility.Completed;
}
