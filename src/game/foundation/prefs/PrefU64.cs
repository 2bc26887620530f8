namespace Lanternloft.Foundation;

/// <summary>Stored as a text, since the store's numbers have only 32 bits.</summary>
public sealed class PrefU64(IPref store, string key) : PrefCell<ulong>(store, key)
{
    protected override ulong Read()
    {
        if (!Base8192.TryDecodeBase8192ToULong(Store.Get(Key, ""), out ulong value))
            L.E($"Failed to decode value for key: {Key}");
        return value;
    }

    protected override void Write(ulong value) => Store.Set(Key, Base8192.EncodeBase8192(value));
}
