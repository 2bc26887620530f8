namespace Lanternloft.Foundation;

/// <summary>
/// Loads assets from the bundles, on the main thread. An asset that is missing or damaged is logged, once, and answered with
/// none. What was loaded stays loaded.
/// </summary>
public static class B
{
    static BundlesImpl? _impl;

    /// <summary>How many loads have ended.</summary>
    public static int Loads { get; private set; }

    static BundlesImpl Impl => _impl?.Folder == Folders.Assets ? _impl : _impl = new BundlesImpl();

    /// <summary>Whether there is such an asset. Nothing is loaded or logged.</summary>
    public static bool Exists(Address address) => Impl.Catalog.Contains(address);

    public static IAssetOp<T> Load<T>(Address address) where T : Asset => Load<T>(Impl.Find(address));
    public static IAssetOp<T> Load<T>(AssetLocation location) where T : Asset => Load<T>(Impl.Find(location));
    public static T? LoadSync<T>(Address address) where T : Asset => LoadSync<T>(Impl.Find(address));
    public static T? LoadSync<T>(AssetLocation location) where T : Asset => LoadSync<T>(Impl.Find(location));

    public static IAssetOp<Asset> Load(Address address) => Load<Asset>(address);
    public static IAssetOp<Asset> Load(AssetLocation location) => Load<Asset>(location);
    public static void Prewarm(Address address) => Load(address);
    public static void Prewarm(AssetLocation location) => Load(location);

    static IAssetOp<T> Load<T>(AssetSpot? spot) where T : Asset
    {
        var op = Impl.Load<T>(spot);
        op.AddOnComplete(static _ => Loads++);
        return op;
    }

    static T? LoadSync<T>(AssetSpot? spot) where T : Asset
    {
        var asset = Impl.LoadSync<T>(spot);
        Loads++;
        return asset;
    }
}
