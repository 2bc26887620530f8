namespace Lanternloft.GameRules;

/// <summary>The lanes whose blocks are all filled. A lane that is complete stays so.</summary>
public sealed class CompletedLanes(int levelSize)
{
    readonly LaneSet _lanes = new();

    public bool IsLevelCompleted => _lanes.Count == 2 * levelSize;

    public bool IsCompleted(Lane lane) => _lanes[lane];

    public void Add(Lane lane) => _lanes[lane] = true;
}

/// <summary>The lanes that are shown as a good place to go on: logic alone fills another cell there.</summary>
public sealed class SolvableLanes
{
    readonly LaneSet _lanes = new();

    public bool this[Lane lane] => _lanes[lane];

    /// <returns>Whether that changed anything.</returns>
    public bool Set(Lane lane, bool solvable)
    {
        if (_lanes[lane] == solvable) return false;
        _lanes[lane] = solvable;
        return true;
    }

    public void Clear() => _lanes.Clear();
}

/// <summary>Some of a board's rows and columns, one bit each.</summary>
sealed class LaneSet
{
    BitField64 _lanes;

    public int Count => _lanes.CountBits;

    public bool this[Lane lane]
    {
        get => _lanes[BitOf(lane)];
        set
        {
            if (value) _lanes.Set(BitOf(lane));
            else _lanes.Unset(BitOf(lane));
        }
    }

    public void Clear() => _lanes = default;

    static int BitOf(Lane lane) => lane.IsX ? lane.Index : LevelData.MaxSize + lane.Index;
}
