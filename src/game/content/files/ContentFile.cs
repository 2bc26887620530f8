namespace Lanternloft.Content;

public enum ContentExt : byte { Ogg, AstcGz, TexGz, Pack }

/// <summary>A file that can be downloaded. It is named, and compared, by the XXH64 hash of its bytes.</summary>
/// <param name="Embedded">Whether a copy comes with the game.</param>
public readonly record struct ContentFile(ulong Hash, int Bytes, ContentExt Ext, bool Embedded)
{
    public ContentFile(ulong hash, int bytes, ContentFile[] members) : this(hash, bytes, ContentExt.Pack, Embedded: false) =>
        Members = members;

    /// <summary>The files that lie back to back in a pack.</summary>
    public IReadOnlyList<ContentFile>? Members { get; }

    public string Name => $"{Hash:x16}.{Extension}";

    public string Extension => Ext switch
    {
        ContentExt.Ogg => "ogg",
        ContentExt.AstcGz => "astc.gz",
        ContentExt.TexGz => "tex.gz",
        ContentExt.Pack => "pack",
        _ => throw new ArgumentOutOfRangeException(nameof(Ext), Ext, "There is no such kind of content."),
    };

    public static ContentFile Pack(ulong hash, int bytes, ContentFile[] members) => new(hash, bytes, members);

    public bool Equals(ContentFile other) => Hash == other.Hash;
    public override int GetHashCode() => Hash.GetHashCode();
    public override string ToString() => Name;
}
