namespace Lanternloft.GameRules;

/// <summary>All lanes of a board, for <c>foreach</c>: the rows from the bottom, then the columns from the left.</summary>
public struct LevelLanes(int levelSize)
{
    int _number = -1;

    public readonly Lane Current => _number < levelSize ? Lane.H(_number) : Lane.V(_number - levelSize);

    public bool MoveNext() => ++_number < 2 * levelSize;

    public readonly LevelLanes GetEnumerator() => this;
}
