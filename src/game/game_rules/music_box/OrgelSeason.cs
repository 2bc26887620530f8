namespace Lanternloft.GameRules;

public enum OrgelSeason : byte { Spring, Summer, Autumn, Winter }
