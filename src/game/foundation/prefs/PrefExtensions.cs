namespace Lanternloft.Foundation;

/// <summary>Makes the cell for a key: <c>readonly PrefBool _music = store.Bool("Music", true);</c></summary>
public static class PrefExtensions
{
    public static PrefBool Bool(this IPref store, string key, bool defaultValue = false) => new(store, key, defaultValue);

    public static PrefS32 S32(this IPref store, string key, int defaultValue = 0) => new(store, key, defaultValue);

    public static PrefU32 U32(this IPref store, string key, uint defaultValue = 0) => new(store, key, defaultValue);

    public static PrefU64 U64(this IPref store, string key) => new(store, key);

    public static PrefEnum<T> Enum<T>(this IPref store, string key, T defaultValue) where T : struct, Enum =>
        new(store, key, defaultValue);

    public static PrefTime Time(this IPref store, string key, StandardTime defaultValue = default) =>
        new(store, key, defaultValue);

    public static PrefStr Str(this IPref store, string key) => new(store, key);

    public static PrefListU32 ListU32(this IPref store, string key) => new(store, key);
}
