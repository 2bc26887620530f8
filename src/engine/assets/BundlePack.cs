namespace Lanternloft.Engine;

/// <summary>An open bundle. Each file is opened once and stays open, and each of its assets is made once.</summary>
public sealed class BundlePack
{
    static readonly Dictionary<string, BundlePack> _opened = [];

    readonly BundleFile _file;
    readonly Dictionary<string, BundleEntry> _entries = [];

    BundlePack(string path)
    {
        Path = path;
        _file = new BundleFile(path);
        foreach (string name in _file.EntryNames)
            _entries[name] = new BundleEntry(this, _file, name);
    }

    public string Path { get; }

    public IEnumerable<string> EntryNames => _entries.Keys;

    /// <summary>The file of a bundle id in the game's assets folder.</summary>
    public static string PathOf(ushort id) => System.IO.Path.Combine(Folders.Assets, BundleFile.Folder, BundleFile.NameOf(id));

    /// <exception cref="InvalidDataException">The file is missing or damaged.</exception>
    public static BundlePack Open(string path)
    {
        path = System.IO.Path.GetFullPath(path);
        lock (_opened)
        {
            try
            {
                return _opened.GetValueOrDefault(path) ?? (_opened[path] = new BundlePack(path));
            }
            catch (Exception error) when (error is IOException or InvalidDataException or UnauthorizedAccessException)
            {
                throw new InvalidDataException($"The bundle '{path}' cannot be opened: {error.Message}");
            }
        }
    }

    public static AssetLoad<BundlePack> OpenAsync(string path) => new(prepare: () => Open(path), finish: () => Open(path));

    public bool Contains(string name) => _entries.ContainsKey(name);

    /// <exception cref="KeyNotFoundException">The bundle has no such entry.</exception>
    /// <exception cref="InvalidDataException">The asset is damaged or no <typeparamref name="T"/>.</exception>
    public T Load<T>(string name) where T : Asset
    {
        Asset asset = Entry(name).Load();
        return asset as T
            ?? throw new InvalidDataException($"The asset '{asset.Name}' is a {asset.GetType().Name}, not a {typeof(T).Name}.");
    }

    /// <summary>An asset that is already there gives a load that is already done.</summary>
    public AssetLoad<T> LoadAsync<T>(string name) where T : Asset =>
        new(_entries.GetValueOrDefault(name) is { IsLoaded: false } entry ? () => entry.Prepare([]) : null, () => Load<T>(name));

    /// <summary>Forgets the bundles below a folder, so that they can be baked anew or deleted. Loaded assets live on.</summary>
    internal static void CloseAll(string folder)
    {
        folder = System.IO.Path.GetFullPath(folder + "/");
        lock (_opened)
        {
            foreach (var pack in _opened.Values.Where(pack => pack.Path.StartsWith(folder, StringComparison.Ordinal)).ToList())
            {
                pack._file.Dispose();
                _opened.Remove(pack.Path);
            }
        }
    }

    internal BundleEntry Follow(AssetLink link) =>
        Open(System.IO.Path.Combine(Path, "..", BundleFile.NameOf(link.Bundle))).Entry(link.Entry);

    BundleEntry Entry(string name) =>
        _entries.GetValueOrDefault(name) ?? throw new KeyNotFoundException($"The bundle '{Path}' holds no asset '{name}'.");
}
