using Lanternloft.GameRules;

namespace Lanternloft.Baker;

/// <summary>A picture of the text as the level it will be.</summary>
sealed record Puzzle(SourcePlace Place, string Name, NonogramLevel Level, LevelData Data);
