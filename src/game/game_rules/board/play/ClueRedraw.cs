namespace Lanternloft.GameRules;

/// <summary>What a change of options made the model work out anew, and so what the clues must draw again.</summary>
[Flags]
public enum ClueRedraw : byte
{
    None = 0,
    Completed = 1,
    Solvable = 2,
}
