namespace Lanternloft.GameRules;

/// <summary>
/// The clue blocks of one lane: from <paramref name="Start"/> up to, but not including, <paramref name="End"/>.
/// </summary>
public readonly record struct LevelBlockRange(LevelBlockIndex Start, LevelBlockIndex End)
{
    public int Count => End - Start;

    /// <summary>Which of the lane's blocks it is, from 0.</summary>
    public int IndexOf(LevelBlockIndex index) => index - Start;

    public Enumerator GetEnumerator() => new(this);

    public struct Enumerator(LevelBlockRange range)
    {
        int _index = range.Start - 1;

        public readonly LevelBlockIndex Current => (LevelBlockIndex)_index;

        public bool MoveNext() => ++_index < range.End;
    }
}
