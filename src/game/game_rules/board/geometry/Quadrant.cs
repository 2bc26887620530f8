namespace Lanternloft.GameRules;

/// <summary>A 10 x 10 quarter of a 20 x 20 board, which can be played on its own.</summary>
public enum Quadrant : byte
{
    BottomLeft = 0,
    BottomRight = 1,
    TopLeft = 2,
    TopRight = 3,
}
