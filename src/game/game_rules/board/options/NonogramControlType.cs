namespace Lanternloft.GameRules;

public enum NonogramControlType : byte
{
    /// <summary>The player points at the cells.</summary>
    Touch = 0,

    /// <summary>The player steers a cursor with a cross of keys.</summary>
    Cross = 1,
}
