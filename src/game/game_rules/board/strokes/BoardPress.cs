namespace Lanternloft.GameRules;

/// <summary>Where exactly a press came down on the board.</summary>
/// <param name="InCell">From 0 to 1, measured from the cell's left and bottom edge.</param>
/// <param name="CellPt">The side of a cell on screen, in points.</param>
public readonly record struct BoardPress(Coord Cell, Vector2 InCell, float CellPt, bool Pen);
