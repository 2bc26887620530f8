namespace Lanternloft.Foundation;

/// <summary>The settings that survive a restart.</summary>
/// <param name="suffix">Appended to every key, which gives another identity settings of its own in the same store.</param>
public sealed class Pref(string? suffix = null) : IPref
{
    public static Pref Instance { get; } = new();

    public bool HasKey(string key) => PrefStore.Has(K(key));

    public int Get(string key, int defaultValue) => PrefStore.Get(K(key), defaultValue);

    public string Get(string key, string defaultValue) => PrefStore.Get(K(key), defaultValue);

    public void Set(string key, int value) => PrefStore.Set(K(key), value);

    public void Set(string key, string value) => PrefStore.Set(K(key), value);

    public void Delete(string key) => PrefStore.Delete(K(key));

    public void Save()
    {
        long stamp = Trace.Stamp();
        PrefStore.Save();
        Trace.Timed(TraceEvent.PrefsSave, null, stamp);
    }

    string K(string key) => key + suffix;
}
