namespace Lanternloft.Downloads;

/// <summary>Where content files lie within <see cref="Folders.Assets"/>.</summary>
public static class ShippedContent
{
    public const string Folder = "content";

    /// <summary>Only a server needs the packs; the game finds their members in <see cref="Folder"/>.</summary>
    public const string PackFolder = "packs";

    public static string PathOf(ContentFile file) => $"{(file.Members is null ? Folder : PackFolder)}/{file.Name}";
}
