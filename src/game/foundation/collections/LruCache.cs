using System.Diagnostics.CodeAnalysis;

namespace Lanternloft.Foundation;

/// <summary>Keeps values that nobody uses right now. When it is full, the one that has waited longest is evicted.</summary>
/// <param name="onEvict">Releases a value that leaves the cache in any way but <see cref="TryTake"/>.</param>
public sealed class LruCache<TKey, TValue>(int capacity, Action<TValue>? onEvict = null) where TKey : notnull
{
    readonly int _capacity =
        capacity > 0 ? capacity : throw new ArgumentOutOfRangeException(nameof(capacity), "Must be positive.");
    readonly Dictionary<TKey, LinkedListNode<(TKey Key, TValue Value)>> _map = [];
    readonly LinkedList<(TKey Key, TValue Value)> _recency = [];   // the newest first

    public int Count => _map.Count;

    public void Set(TKey key, TValue value)
    {
        // Evicting the very object that is set again would release what stays stored.
        if (TryTake(key, out TValue? old) && !ReferenceEquals(old, value)) onEvict?.Invoke(old);
        if (Count == _capacity) RemoveOldest();
        _map[key] = _recency.AddFirst((key, value));
    }

    /// <summary>Removes the entry and hands its value over; the caller owns it until it sets it back.</summary>
    public bool TryTake(TKey key, [MaybeNullWhen(false)] out TValue value)
    {
        value = default;
        if (!_map.Remove(key, out var node)) return false;

        _recency.Remove(node);
        value = node.Value.Value;
        return true;
    }

    public bool Remove(TKey key)
    {
        if (!TryTake(key, out TValue? value)) return false;

        onEvict?.Invoke(value);
        return true;
    }

    public void Clear()
    {
        while (Count > 0) RemoveOldest();
    }

    void RemoveOldest() => Remove(_recency.Last!.Value.Key);
}
