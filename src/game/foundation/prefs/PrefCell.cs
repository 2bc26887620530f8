namespace Lanternloft.Foundation;

/// <summary>
/// One setting. It asks the store only once and tells it only of changes, so keep one cell for a key: two would not see
/// each other's writes.
/// </summary>
public abstract class PrefCell<T>(IPref store, string key) where T : notnull
{
    (bool IsSet, T Value) _cache;

    public T Value
    {
        get => _cache.IsSet ? _cache.Value : (_cache = (true, Read())).Value;
        set
        {
            if (_cache.IsSet && EqualityComparer<T>.Default.Equals(_cache.Value, value)) return;
            _cache = (true, value);
            Write(value);
        }
    }

    protected IPref Store => store;

    protected string Key => key;

    public bool HasKey() => store.HasKey(key);

    public void Delete()
    {
        _cache = default;
        store.Delete(key);
    }

    /// <summary>Writes the whole store to disk; setting a value does not.</summary>
    public void Flush() => store.Save();

    public static implicit operator T(PrefCell<T> cell) => cell.Value;

    protected abstract T Read();

    protected abstract void Write(T value);
}
