using Lanternloft.GameRules;

namespace Lanternloft.Trials;

/// <summary>The place of a music box in one player's calendar.</summary>
public sealed record MusicBoxWeek(OrgelKey Key, GameDate Start);

/// <summary>What a year of the music box came to.</summary>
public sealed record MusicBoxYear(IReadOnlyList<MusicBoxWeek> Weeks, int Levels, int Boxes, int Gold, byte[] Save);
