namespace Lanternloft.GameRules;

/// <summary>The clue numbers that are shown as done. Copies of this value share their flags.</summary>
public readonly struct CompletedBlocks(LevelBlocks blocks)
{
    readonly bool[] _data = new bool[blocks.Count];

    public bool this[LevelBlockIndex index] => _data[index];

    public void Add(LevelBlockIndex index) => _data[index] = true;

    /// <summary>Marks a block of the lane, and lists it in <paramref name="newlyCompleted"/> if it was not done before.</summary>
    public void Add(Lane lane, LevelBlockIndex index, List<(Lane Lane, int Block)>? newlyCompleted)
    {
        if (_data[index]) return;
        _data[index] = true;
        newlyCompleted?.Add((lane, blocks.GetBlockRange(lane).IndexOf(index)));
    }

    public void AddRange(LevelBlockRange range) => _data.AsSpan(range.Start, range.Count).Fill(true);

    public void CopyFrom(CompletedBlocks other) => other._data.CopyTo(_data, 0);
}
