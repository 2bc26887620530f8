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
