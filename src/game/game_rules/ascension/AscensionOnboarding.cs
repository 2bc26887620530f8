namespace Lanternloft.GameRules;

/// <summary>How much of the introduction to ascension the player has seen.</summary>
public enum AscensionOnboarding : byte { NotYet, Intro03Owed, Done }
