namespace Lanternloft.GameRules;

/// <summary>What a stroke did to one cell.</summary>
public readonly record struct StrokeStep(Coord Coord, CellIndex Cell, StrokeStepKind Kind);
