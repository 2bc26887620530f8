namespace Lanternloft.Foundation;

/// <summary>Like <see cref="ToggleCounter"/>, but each holder counts once, however often it asks.</summary>
public struct ObjectCounter(int capacity)
{
    List<object>? _holders = new(capacity);

    public readonly bool Any => _holders is [_, ..];

    /// <returns>Whether it became the only holder.</returns>
    public bool Set(object holder)
    {
        if (IndexOf(holder) >= 0) return false;

        (_holders ??= []).Add(holder);
        return _holders.Count == 1;
    }

    /// <returns>Whether it was the last holder.</returns>
    public readonly bool Unset(object holder)
    {
        int index = IndexOf(holder);
        if (index < 0) return false;

        _holders!.RemoveAt(index);
        return !Any;
    }

    /// <summary>By identity, in the order of arrival; -1 for a stranger.</summary>
    public readonly int IndexOf(object holder) => _holders?.LastIndexOfRef(holder) ?? -1;

    public static implicit operator bool(ObjectCounter counter) => counter.Any;

    public override readonly string ToString() => $"{_holders?.Count ?? 0}";
}
