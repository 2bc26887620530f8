namespace Lanternloft.GameRules;

/// <summary>The positions along a lane from <paramref name="Begin"/> up to, but not including, <paramref name="End"/>.</summary>
public readonly record struct LaneSpan(byte Begin, byte End)
{
    public int Length => End - Begin;

    public bool Contains(int position) => position >= Begin && position < End;

    public Enumerator GetEnumerator() => new(this);

    public override string ToString() => $"{Begin}:{End}";

    public struct Enumerator(LaneSpan span)
    {
        public int Current { get; private set; } = span.Begin - 1;

        public bool MoveNext() => ++Current < span.End;
    }
}
