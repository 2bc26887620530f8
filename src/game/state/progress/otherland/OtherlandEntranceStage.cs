namespace Lanternloft.State;

/// <summary>How far the way to the otherland has been cleared.</summary>
public enum OtherlandEntranceStage : byte { Hiding, Obstructing, Open }
