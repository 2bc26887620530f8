namespace Lanternloft.Foundation;

/// <summary>Corners of a rectangle. A single letter means both corners of that side.</summary>
[Flags]
public enum Corner : byte
{
    None = 0,
    BL = 1,
    BR = 2,
    TL = 4,
    TR = 8,
    B = BL | BR,
    T = TL | TR,
    L = BL | TL,
    R = BR | TR,
    All = B | T,
}

public static class CornerExtensions
{
    /// <summary>Whether they share any corner.</summary>
    public static bool Has(this Corner corners, Corner others) => (corners & others) != 0;

    public static bool None(this Corner corners, Corner others) => !corners.Has(others);
}
