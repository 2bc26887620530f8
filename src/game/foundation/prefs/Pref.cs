namespace Lanternloft.Foundation;

/// <summary>A store of settings. A key holds either a number or a text; asking for the other kind gives the default.</summary>
public interface IPref
{
    bool HasKey(string key);

    int Get(string key, int defaultValue);

    string Get(string key, string defaultValue);

    void Set(string key, int value);

    void Set(string key, string value);

    void Delete(string key);

    /// <summary>Writes the whole store to disk.</summary>
    void Save();
}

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

/// <summary>Settings that live in memory only, for throw-away players and tests.</summary>
public sealed class TransientPref : IPref
{
    readonly Dictionary<string, object> _values = [];

    public bool HasKey(string key) => _values.ContainsKey(key);

    public int Get(string key, int defaultValue) => _values.GetValueOrDefault(key) as int? ?? defaultValue;

    public string Get(string key, string defaultValue) => _values.GetValueOrDefault(key) as string ?? defaultValue;

    public void Set(string key, int value) => _values[key] = value;

    public void Set(string key, string value) => _values[key] = value;

    public void Delete(string key) => _values.Remove(key);

    public void Save() { }
}
