namespace Lanternloft.GameRules;

/// <summary>A cell of the solution.</summary>
public enum Pix : byte
{
    /// <summary>Stays empty.</summary>
    X = 0,

    /// <summary>Belongs to the picture.</summary>
    O = 1,
}

public static class PixUtils
{
    public static bool IsX(this Pix pix) => pix == Pix.X;

    public static bool IsO(this Pix pix) => pix == Pix.O;
}
