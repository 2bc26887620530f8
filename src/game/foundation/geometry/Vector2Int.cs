namespace Lanternloft.Foundation;

/// <summary>A point or a step on a grid.</summary>
public readonly record struct Vector2Int(int X, int Y);
