namespace Lanternloft.Foundation;

public static class Paths
{
    internal const string CatalogFile = "catalog.bin";

    public static string CatalogPath => Path.Combine(Path.GetDirectoryName(BundlePack.PathOf(0))!, CatalogFile);

    public static string GetAssetBundleLoadPath(AssetBundleId id) => BundlePack.PathOf((ushort)id);
}
