namespace Lanternloft.Foundation;

public readonly struct StringSplitEnumerable(string source, char delimiter)
{
    public StringSplitEnumerator GetEnumerator() => new(source, delimiter);
}

public ref struct StringSplitEnumerator(ReadOnlySpan<char> source, char delimiter)
{
    MemoryExtensions.SpanSplitEnumerator<char> _pieces = source.Split(delimiter);

    public ReadOnlySpan<char> Current => _pieces.Source[_pieces.Current];

    public bool MoveNext() => _pieces.MoveNext();
}
