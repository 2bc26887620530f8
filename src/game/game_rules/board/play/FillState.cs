namespace Lanternloft.GameRules;

/// <summary>What the player has put into a cell, and also the tool that puts it there. The numbers are saved.</summary>
public enum FillState : byte
{
    Blank = 0,

    /// <summary>Filled.</summary>
    O = 1,

    /// <summary>Crossed out.</summary>
    X = 2,

    /// <summary>The player's "perhaps". To every rule the cell is still blank.</summary>
    Marker = 3,
}

public static class FillStateUtils
{
    public static bool IsBlank(this FillState state) => state is FillState.Blank or FillState.Marker;

    /// <summary>Whether the cell is decided, one way or the other.</summary>
    public static bool IsFilled(this FillState state) => state is FillState.O or FillState.X;

    public static bool IsO(this FillState state) => state == FillState.O;

    public static bool IsX(this FillState state) => state == FillState.X;

    public static bool IsMarker(this FillState state) => state == FillState.Marker;

    /// <summary>Whether deciding a cell this way agrees with the solution.</summary>
    public static bool Matches(this FillState state, Pix solution) => state.IsO() == solution.IsO();

    public static FillState[] Square(int size) => new FillState[size * size];
}
