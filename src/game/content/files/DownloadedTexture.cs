namespace Lanternloft.Content;

/// <summary>The sharper version of a texture that ships at a reduced size.</summary>
/// <param name="Name">That of the shipped texture.</param>
/// <param name="Downscale">How many times as wide and as high as the shipped texture it is.</param>
public readonly record struct DownloadedTexture(string Name, PixelFormat Format, int Downscale, ContentFile File)
{
    public override string ToString() => $"{Name} {Format} /{Downscale} ({File.Name})";
}
