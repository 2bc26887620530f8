namespace Lanternloft.GameRules;

/// <summary>A square picture, row by row from the bottom. A cell that is wholly transparent is not part of it.</summary>
public readonly record struct ColorMatrix(Color32[] Colors, int Width);
