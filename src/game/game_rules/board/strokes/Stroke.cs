namespace Lanternloft.GameRules;

/// <summary>A straight run of cells that the player touched, in the order of touching.</summary>
public readonly record struct Stroke(Coord From, LaneDirection Direction, int Length)
{
    public Stroke(Coord from) : this(from, LaneDirection.Left, 1) { }

    public Coord this[int i] => Direction switch
    {
        LaneDirection.Left => From with { X = From.X - i },
        LaneDirection.Down => From with { Y = From.Y - i },
        LaneDirection.Right => From with { X = From.X + i },
        LaneDirection.Up => From with { Y = From.Y + i },
        _ => throw new ArgumentOutOfRangeException(nameof(Direction), Direction, "A stroke runs left, down, right or up."),
    };
}

public enum LaneDirection : byte
{
    Left = 0,
    Down = 1,
    Right = 2,
    Up = 3,
}

public static class LaneDirectionUtils
{
    public static bool IsHorizontal(this LaneDirection direction) => direction is LaneDirection.Left or LaneDirection.Right;
}

/// <summary>What a stroke did to one cell.</summary>
public readonly record struct StrokeStep(Coord Coord, CellIndex Cell, StrokeStepKind Kind);

public enum StrokeStepKind : byte
{
    /// <summary>The cell was rightly filled or crossed out; <see cref="BoardRules.Outcome"/> tells what followed.</summary>
    Filled = 0,

    /// <summary>A marker was set or erased.</summary>
    Marked = 1,

    /// <summary>The cell stays as it was, and the stroke ends here.</summary>
    Mistake = 2,
}
