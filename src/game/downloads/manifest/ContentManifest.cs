namespace Lanternloft.Downloads;

/// <summary>All content files that the baker made: what to download, and which file is which.</summary>
public sealed class ContentManifest(ContentFile[] files, ContentEntry[] entries) : Asset, IStoredAsset<ContentManifest>
{
    static readonly ContentManifest _empty = new([], []);

    readonly Dictionary<string, ContentFile> _byName = entries.ToDictionary(entry => entry.Slot.Name, entry => entry.File);

    /// <summary>Empty if it cannot be read, which is logged.</summary>
    public static ContentManifest Shipped => B.LoadSync<ContentManifest>(AddressUtils.Of(nameof(ContentManifest))) ?? _empty;

    /// <summary>The packs and loose files that every player needs, in the order of their download.</summary>
    public IReadOnlyList<ContentFile> Files => files;

    /// <summary>The sharper versions of shipped textures.</summary>
    public IReadOnlyList<DownloadedTexture> Textures => field ??=
    [
        .. entries.Where(entry => entry.File.Ext == ContentExt.TexGz)
            .Select(entry => new DownloadedTexture(entry.Slot.Name, entry.Slot.Format, entry.Slot.Downscale, entry.File)),
    ];

    /// <returns>None when no such file was baked.</returns>
    public ContentFile? Find(ContentSlot slot) => _byName.TryGetValue(slot.Name, out ContentFile file) ? file : null;

    public void Write(AssetWriter writer)
    {
        writer.WriteList(files, file => file.Write(writer));
        writer.WriteList(entries, entry => entry.Write(writer));
    }

    public static ContentManifest Read(AssetReader reader) =>
        new(reader.ReadList(() => ContentFile.Read(reader)), reader.ReadList(() => ContentEntry.Read(reader)));
}
