using System.Diagnostics.CodeAnalysis;

namespace Lanternloft.Foundation;

/// <summary>
/// A map for a handful of entries that keeps them in the order they were added. Its default value has no list yet, and so
/// costs nothing. Adding does not check that the key is new.
/// </summary>
public readonly struct ListDict<TKey, TValue>(int capacity, IEqualityComparer<TKey>? keys = null)
{
    readonly List<(TKey Key, TValue Value)> _data = new(capacity);

    public bool NotCreated => _data is null;

    public int Count => _data.Count;

    public (TKey Key, TValue Value) this[int index]
    {
        get => _data[index];
        set => _data[index] = value;
    }

    public bool Any() => Count != 0;

    public bool None() => Count == 0;

    /// <param name="index">The entry's position, or -1.</param>
    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value, out int index)
    {
        for (index = 0; index < Count; index++)
        {
            (TKey candidate, value) = _data[index];
            if ((keys ?? EqualityComparer<TKey>.Default).Equals(candidate, key)) return true;
        }

        (value, index) = (default, -1);
        return false;
    }

    public void Add(TKey key, TValue value) => _data.Add((key, value));

    public void RemoveAt(int index) => _data.RemoveAt(index);

    public bool TryRemove(TKey key, [MaybeNullWhen(false)] out TValue value)
    {
        if (!TryGetValue(key, out value, out int index)) return false;

        RemoveAt(index);
        return true;
    }

    public void Clear() => _data.Clear();

    public List<(TKey Key, TValue Value)>.Enumerator GetEnumerator() => _data.GetEnumerator();
}
