namespace Lanternloft.GameRules;

/// <summary>Which reward a music box is working toward.</summary>
public enum OrgelPhase : byte { Locked, Reward0, Reward1, Reward2, Completed }
