using System.Collections;
using System.Collections.Immutable;

namespace Lanternloft.State;

/// <summary>Rows that never change. Each table adds its own ways to look one up.</summary>
public abstract class RowTable<TRow>(IEnumerable<TRow> rows) : IReadOnlyCollection<TRow>
{
    public ImmutableArray<TRow> Data { get; } = [.. rows];

    public int Count => Data.Length;

    public ImmutableArray<TRow>.Enumerator GetEnumerator() => Data.GetEnumerator();
    IEnumerator<TRow> IEnumerable<TRow>.GetEnumerator() => Data.AsEnumerable().GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => Data.AsEnumerable().GetEnumerator();

    /// <summary>Searches a table whose rows are not in the order of their keys.</summary>
    protected TRow Find<TKey>(TKey key, Func<TRow, TKey> keyOf) where TKey : struct
    {
        foreach (TRow row in Data)
            if (EqualityComparer<TKey>.Default.Equals(keyOf(row), key)) return row;
        throw new KeyNotFoundException($"The {GetType().Name} has no row for {key}.");
    }
}
