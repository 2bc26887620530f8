using System.Diagnostics.CodeAnalysis;

namespace Lanternloft.Content;

/// <summary>What asset references need of the store of downloaded files.</summary>
public interface IContentTextures
{
    /// <summary>Gives where the file lies, or else starts to fetch it.</summary>
    bool TryResolve(ContentFile file, [NotNullWhen(true)] out string? path);

    /// <summary>Drops a damaged file, so that it is fetched again.</summary>
    void Forget(ContentFile file);

    /// <summary>Takes a lease on the texture that all users of the file share.</summary>
    /// <exception cref="InvalidDataException">The file is damaged.</exception>
    /// <exception cref="IOException">It cannot be read.</exception>
    Task<Texture> LoadAsync(ContentFile file, string path);

    /// <summary>Ends one lease; the last one frees the texture.</summary>
    void Release(ContentFile file, Texture texture);

    /// <summary>Replaces the texels of a shipped texture. If that fails, it is logged and the texture stays as it was.</summary>
    Task FillOrLogAsync(Texture shipped, DownloadedTexture sharper, string path);
}
