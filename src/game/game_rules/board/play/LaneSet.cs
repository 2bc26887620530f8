namespace Lanternloft.GameRules;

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
