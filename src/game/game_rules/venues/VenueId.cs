namespace Lanternloft.GameRules;

/// <summary>A place in the world outside the tower.</summary>
public enum VenueId : byte { Cafe }

public enum VenueInteriorIndex : byte { First }

/// <summary>Which of three looks a piece of a venue's furniture has been given.</summary>
public enum VenueDesign : byte { A, B, C }

public enum VenueRank : byte { First = 1 }
