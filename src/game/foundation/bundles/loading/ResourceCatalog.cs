using System.Runtime.InteropServices;

namespace Lanternloft.Foundation;

/// <summary>
/// Tells which bundle holds an address and which bundles a bundle needs. It is searched in the bytes of its file, which are,
/// little-endian: the two counts, the addresses, each bundle's dependency span, each address's bundle, the bundle ids, and the
/// dependency lists.
/// </summary>
public sealed class ResourceCatalog
{
    const int HeaderSize = 4;

    readonly byte[] _bytes;
    readonly int _bundleCount, _assetCount;
    readonly int _depSpanOffset, _correspondingBundlesOffset, _assetBundleIdsOffset;

    ResourceCatalog(byte[] bytes)
    {
        _bytes = bytes;
        if (bytes.Length >= HeaderSize) (_bundleCount, _assetCount) = (Slice<ushort>(0, 1)[0], Slice<ushort>(2, 1)[0]);
        _depSpanOffset = HeaderSize + 4 * _assetCount;
        _correspondingBundlesOffset = _depSpanOffset + 4 * _bundleCount;
        _assetBundleIdsOffset = _correspondingBundlesOffset + 2 * _assetCount;
    }

    public static ResourceCatalog Empty { get; } = new(new byte[HeaderSize]);

    public ReadOnlySpan<AssetBundleId> IndexToId => Slice<AssetBundleId>(_assetBundleIdsOffset, _bundleCount);

    ReadOnlySpan<DepSpan> DepSpans => Slice<DepSpan>(_depSpanOffset, _bundleCount);

    ReadOnlySpan<AssetBundleIndex> ContainingBundles => Slice<AssetBundleIndex>(_correspondingBundlesOffset, _assetCount);

    /// <exception cref="IOException">The file cannot be read.</exception>
    /// <exception cref="InvalidDataException">The file is damaged.</exception>
    public static ResourceCatalog Load(string path)
    {
        var catalog = new ResourceCatalog(FS.PlatformReadBytes(path));
        return catalog.FindDamage() is { } damage
            ? throw new InvalidDataException($"The catalogue '{path}' is damaged: {damage}.")
            : catalog;
    }

    /// <param name="bundles">Every bundle with all those that it needs, directly or through others.</param>
    /// <exception cref="OverflowException">The counts or offsets do not fit their 16 bits.</exception>
    internal static byte[] Write(
        SortedDictionary<Address, AssetBundleId> assets, SortedDictionary<AssetBundleId, SortedSet<AssetBundleId>> bundles)
    {
        AssetBundleId[] ids = [.. bundles.Keys];
        using var writer = new AssetWriter();
        writer.Write(checked((ushort)ids.Length));
        writer.Write(checked((ushort)assets.Count));
        foreach (var address in assets.Keys) writer.WriteValue(address);

        int offset = HeaderSize + 6 * (assets.Count + ids.Length);
        foreach (var needed in bundles.Values)
        {
            writer.WriteValue(new DepSpan(checked((ushort)offset), (ushort)needed.Count));
            offset += 2 * needed.Count;
        }
        foreach (var id in assets.Values) writer.Write((ushort)Array.BinarySearch(ids, id));
        foreach (var id in ids) writer.WriteValue(id);
        foreach (var id in bundles.Values.SelectMany(needed => needed)) writer.Write((ushort)Array.BinarySearch(ids, id));
        return writer.ToArray();
    }

    public int GetBundleCount() => _bundleCount;

    public bool Contains(Address address) => IndexOf(address) >= 0;

    public AssetBundleIndex GetContainingBundle(Address address) =>
        IndexOf(address) is >= 0 and var at
            ? ContainingBundles[at]
            : throw new KeyNotFoundException($"Address not found in ResourceCatalog: {address.Name()}");

    public AssetBundleIndex GetBundleIndex(AssetBundleId id) =>
        Slice<ushort>(_assetBundleIdsOffset, _bundleCount).BinarySearch((ushort)id) is >= 0 and var at
            ? new((ushort)at)
            : throw new KeyNotFoundException($"AssetBundleId not found in ResourceCatalog: {id.Name()}");

    /// <summary>The list is complete: it includes what the needed bundles need.</summary>
    public ReadOnlySpan<AssetBundleIndex> GetDependencies(AssetBundleIndex bundle) => ListAt(DepSpans[bundle.Value]);

    int IndexOf(Address address) => Slice<uint>(HeaderSize, _assetCount).BinarySearch((uint)address);

    string? FindDamage()
    {
        if (_assetBundleIdsOffset + 2 * _bundleCount > _bytes.Length) return "it is shorter than its counts require";
        if (IndexToId is not [AssetBundleId.Shared, ..]) return "it does not begin with the shared bundle";
        if (!AreKnown(ContainingBundles)) return "an asset lies in a bundle that it does not list";

        foreach (var span in DepSpans)
        {
            if (span.Start + 2 * span.Count > _bytes.Length) return "a dependency list lies beyond its end";
            if (!AreKnown(ListAt(span))) return "a bundle needs one that it does not list";
        }
        return null;
    }

    bool AreKnown(ReadOnlySpan<AssetBundleIndex> bundles) =>
        !MemoryMarshal.Cast<AssetBundleIndex, ushort>(bundles).ContainsAnyInRange((ushort)_bundleCount, ushort.MaxValue);

    ReadOnlySpan<AssetBundleIndex> ListAt(DepSpan span) => Slice<AssetBundleIndex>(span.Start, span.Count);

    ReadOnlySpan<T> Slice<T>(int offset, int count) where T : struct =>
        MemoryMarshal.Cast<byte, T>(_bytes.AsSpan(offset))[..count];

    /// <param name="Start">In bytes from the start of the file.</param>
    readonly record struct DepSpan(ushort Start, ushort Count);
}
