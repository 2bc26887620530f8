namespace Lanternloft.Foundation;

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
