namespace Lanternloft.Foundation;

/// <summary>A setting that is stored as a 32-bit number.</summary>
public abstract class PrefBase<T>(IPref store, string key, T defaultValue) : PrefCell<T>(store, key) where T : struct
{
    protected abstract int ToStored(T value);

    protected abstract T FromStored(int stored);

    protected sealed override T Read() => FromStored(Store.Get(Key, ToStored(defaultValue)));

    protected sealed override void Write(T value) => Store.Set(Key, ToStored(value));
}
