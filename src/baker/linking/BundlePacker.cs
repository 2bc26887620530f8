using System.Text;
using Lanternloft.Foundation;

namespace Lanternloft.Baker;

/// <summary>Turns linked assets into the bundles and their catalogue.</summary>
sealed class BundlePacker(BakeContext context, Dictionary<string, LinkedAsset> assets)
{
    readonly ILookup<AssetBundleId, LinkedAsset> _bundles = assets.Values.ToLookup(linked => linked.Bundle);

    IEnumerable<AssetBundleId> Ids => _bundles.Select(bundle => bundle.Key).Union([AssetBundleId.Shared]);

    /// <summary>The catalogue comes last, so a game that starts during the writing finds every bundle that it names.</summary>
    public IEnumerable<BakedFile> Pack() => [.. Ids.Select(PackBundle), PackCatalog()];

    // The hash comes from the bundle with each body replaced by that body's hash, so an unchanged bundle is never put together.
    BakedFile PackBundle(AssetBundleId id)
    {
        var outline = Payload.Of(Zip(id, body => Encoding.ASCII.GetBytes($"{body.Hash}")));
        return new($"{BundleFile.Folder}/{id.Name()}", new Payload(outline.Hash, () => Zip(id, body => body.Fetch())));
    }

    byte[] Zip(AssetBundleId id, Func<Payload, byte[]> bytesOf)
    {
        using var file = new MemoryStream();
        BundleFile.Write(file, _bundles[id].Select(linked => (linked.Link.Entry, Stored(linked.Asset))));
        return file.ToArray();

        StoredAsset Stored(BakedAsset asset) =>
            new(asset.Name, asset.Class, [.. asset.References.Select(name => assets[name].Link)], bytesOf(asset.Body));
    }

    BakedFile PackCatalog()
    {
        const string path = $"{BundleFile.Folder}/{Paths.CatalogFile}";
        var addresses = assets.Values.Where(linked => linked.Address is not null)
            .ToDictionary(linked => linked.Address!.Value, linked => linked.Bundle);
        try
        {
            return new(path, Payload.Of(ResourceCatalog.Write(new(addresses), new(Ids.ToDictionary(id => id, NeededBy)))));
        }
        catch (OverflowException)
        {
            context.Error(new("."), $"{addresses.Count} addresses are too many for the catalogue; give some assets locations.");
            return new(path, Payload.Of([]));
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
