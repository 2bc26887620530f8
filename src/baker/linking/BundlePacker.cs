using Lanternloft.Foundation;

namespace Lanternloft.Baker;

/// <summary>Turns linked assets into the bundles and their catalogue.</summary>
sealed class BundlePacker(BakeContext context, Dictionary<string, LinkedAsset> assets)
{
    readonly ILookup<AssetBundleId, LinkedAsset> _bundles = assets.Values.ToLookup(linked => linked.Bundle);

    IEnumerable<AssetBundleId> Ids => _bundles.Select(bundle => bundle.Key).Union([AssetBundleId.Shared]);

    public IEnumerable<BakedFile> Pack() => [.. Ids.AsParallel().Select(PackBundle), PackCatalog()];

    BakedFile PackBundle(AssetBundleId id)
    {
        using var file = new MemoryStream();
        BundleFile.Write(file, _bundles[id].Select(linked => (linked.Link.Entry, Stored(linked.Asset))));
        return new($"{BundleFile.Folder}/{id.Name()}", file.ToArray());
    }

    StoredAsset Stored(BakedAsset asset) =>
        new(asset.Name, asset.Class, [.. asset.References.Select(name => assets[name].Link)], asset.Body);

    BakedFile PackCatalog()
    {
        const string path = $"{BundleFile.Folder}/{Paths.CatalogFile}";
        var addresses = assets.Values.Where(linked => linked.Address is not null)
            .ToDictionary(linked => linked.Address!.Value, linked => linked.Bundle);
        try
        {
            return new(path, ResourceCatalog.Write(new(addresses), new(Ids.ToDictionary(id => id, NeededBy))));
        }
        catch (OverflowException)
        {
            context.Error(new("."), $"{addresses.Count} addresses are too many for the catalogue; give some assets locations.");
            return new(path, []);
        }
    }

    SortedSet<AssetBundleId> NeededBy(AssetBundleId id)
    {
        SortedSet<AssetBundleId> needed = [];
        Collect(id);
        needed.Remove(id);
        return needed;

        void Collect(AssetBundleId bundle)
        {
            if (!needed.Add(bundle)) return;

            foreach (string name in _bundles[bundle].SelectMany(linked => linked.Asset.References)) Collect(assets[name].Bundle);
        }
    }
}
