namespace Lanternloft.GameRules;

/// <summary>A level's place on its track, from 0.</summary>
public enum NonogramLevelIndex : ushort { First, Second }

/// <summary>A theme's place on its track, from 0.</summary>
public enum NonogramThemeIndex : ushort { First }

/// <summary>A level's place in its theme, from 1.</summary>
public enum NonogramThemeLevel : byte { First = 1 }

public readonly record struct NonogramThemeLevelPair(NonogramThemeIndex Theme, NonogramThemeLevel Level);
