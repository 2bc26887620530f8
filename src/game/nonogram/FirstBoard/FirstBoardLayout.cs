using Lanternloft.GameRules;

namespace Lanternloft.Nonogram;

/// <summary>
/// How a level's board and its clue strips share the playfield, a square whose bottom right corner is the origin.
/// </summary>
readonly struct FirstBoardLayout
{
    const float Side = 974;
    const float ShortestStrip = 184;
    const float StripMargin = 14;

    readonly LevelData _level;

    public FirstBoardLayout(LevelData level)
    {
        _level = level;
        ClueSize = (int)Math.Clamp(0.52f * (Side - ShortestStrip) / level.Size, 27, 60);

        float longest = 0;
        foreach (Lane lane in new LevelLanes(level.Size))
            longest = MathF.Max(longest, CluesLength(lane, first: 0));
        StripLength = MathF.Max(ShortestStrip, longest + 2 * StripMargin);
    }

    public int ClueSize { get; }

    public float StripLength { get; }

    public float CellSide => (Side - StripLength) / _level.Size;

    public RectF Board => new(StripLength - Side, 0, Side - StripLength, Side - StripLength);

    public RectF CellArea(Coord cell) => new(Board.Min + cell.VF * CellSide, new Vector2(CellSide));

    /// <summary>In cells from the board's bottom left corner.</summary>
    public Vector2 ToCells(Vector2 point) => (point - Board.Min) / CellSide;

    public RectF Strip(Lane lane)
    {
        RectF first = CellArea(lane.GetCoord(0));
        return lane.IsX ? first with { X = -Side, Width = StripLength } : first with { Y = Board.YMax, Height = StripLength };
    }

    /// <summary>
    /// The middle of a block's number. The numbers stand against the board, in the order of their blocks on screen.
    /// </summary>
    public Vector2 ClueCenter(Lane lane, int block)
    {
        RectF strip = Strip(lane);
        float halfStep = ClueStep(lane, _level.Blocks[lane][block]) / 2;
        return lane.IsX
            ? new(strip.XMax - StripMargin - CluesLength(lane, block) + halfStep, strip.Center.Y)
            : new(strip.Center.X, strip.Y + StripMargin + (2 * block + 1) * halfStep);
    }

    float CluesLength(Lane lane, int first)
    {
        float length = 0;
        foreach (LaneSpan block in _level.Blocks[lane][first..]) length += ClueStep(lane, block);
        return length;
    }

    float ClueStep(Lane lane, LaneSpan block) => ClueSize * (lane.IsX && block.Length >= 10 ? 1.4f : 0.92f);
}
