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
