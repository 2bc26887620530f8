using System.Diagnostics.CodeAnalysis;

namespace Lanternloft.Foundation;

/// <summary>A <see cref="ListDict{TKey, TValue}"/> whose keys match only when they are the same object.</summary>
public readonly struct ListDictRef<TKey, TValue>(int capacity) where TKey : class
{
    readonly ListDict<TKey, TValue> _data = new(capacity, RefComparer.Instance);

    public (TKey Key, TValue Value) this[int index]
    {
        get => _data[index];
        set => _data[index] = value;
    }

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value, out int index) =>
        _data.TryGetValue(key, out value, out index);

    public void Add(TKey key, TValue value) => _data.Add(key, value);

    public bool TryRemove(TKey key, [MaybeNullWhen(false)] out TValue value) => _data.TryRemove(key, out value);

    public void Clear() => _data.Clear();

    public List<(TKey Key, TValue Value)>.Enumerator GetEnumerator() => _data.GetEnumerator();
}
