namespace Lanternloft.GameRules;

public enum StrokeStepKind : byte
{
    /// <summary>The cell was rightly filled or crossed out; <see cref="BoardRules.Outcome"/> tells what followed.</summary>
    Filled = 0,

    /// <summary>A marker was set or erased.</summary>
    Marked = 1,

    /// <summary>The cell stays as it was, and the stroke ends here.</summary>
    Mistake = 2,
}
