namespace Lanternloft.GameRules;

/// <summary>A sequence of puzzles. Normal and Hard are the main tracks; Orgel is the music box's.</summary>
public enum NonogramTrack : byte { Normal, Hard, Orgel, Venue }
