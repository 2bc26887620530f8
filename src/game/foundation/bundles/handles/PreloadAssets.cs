namespace Lanternloft.Foundation;

/// <summary>The assets that are loaded during boot and then fetched by a key. They are listed in assets/preload.txt.</summary>
public sealed class PreloadAssets : Asset, IStoredAsset<PreloadAssets>
{
    static readonly PreloadAssets _empty = new([], []);
    static BundledAssetHandleCore<PreloadAssets> _handle;

    readonly uint[] _keys;
    readonly Asset?[] _assets;

    PreloadAssets(uint[] keys, Asset?[] assets) => (_keys, _assets) = (keys, assets);

    public Asset this[uint key] =>
        _keys.BinarySearch(key) is >= 0 and var at && _assets[at] is { } asset
            ? asset
            : throw new KeyNotFoundException($"Key {key} not found in PreloadAssets.");

    public static void Prewarm()
    {
        if (_handle.IsEmpty) _handle = BundledAssetHandleCore<PreloadAssets>.Load(Address.PreloadAssets);
    }

    /// <summary>Finishes the load now if it has to.</summary>
    public static PreloadAssets Get()
    {
        Prewarm();
        return _handle.Get() ?? _empty;
    }

    public static Asset Get(uint key) => Get()[key];

    internal static void Reset() => _handle = default;

    public void Write(AssetWriter writer) => Write(writer, _keys, _assets.Select(asset => asset?.Name));

    /// <param name="keys">Ascending, one for each name.</param>
    internal static void Write(AssetWriter writer, uint[] keys, IEnumerable<string?> names)
    {
        writer.WriteArray(keys);
        foreach (string? name in names) writer.WriteReference(name);
    }

    public static PreloadAssets Read(AssetReader reader)
    {
        uint[] keys = reader.ReadArray<uint>();
        return new(keys, Array.ConvertAll(keys, _ => reader.ReadReference<Asset>()));
    }
}
