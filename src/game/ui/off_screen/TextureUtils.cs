namespace Lanternloft.UI;

/// <summary>Render textures, and plain textures that keep their pictures.</summary>
public static class TextureUtils
{
    /// <summary>Each side is kept between 1 and what the graphics card can hold.</summary>
    public static RenderTexture CreateDefaultRT(int width, int height) =>
        new(Math.Clamp(width, 1, RenderTexture.LongestDeviceSide), Math.Clamp(height, 1, RenderTexture.LongestDeviceSide));

    public static Texture CreateTexture(RenderTexture source, bool readable, bool unpremultiply)
    {
        var texture = new Texture(source.Width, source.Height) { Name = unpremultiply ? "Copy" : "Copy-premult" };
        source.Read(texture.Pixels);
        if (unpremultiply) Unpremultiply(texture.Pixels);
        texture.Upload(dropPixels: !readable);
        return texture;
    }

    /// <summary>A lasting copy of a rented render texture, which goes back to its pool.</summary>
    public static Texture CopyAndReleaseTemporary(RenderTexture rented)
    {
        Texture copy = CreateTexture(rented, readable: true, unpremultiply: false);
        RenderTexture.Return(rented);
        return copy;
    }

    public static void Unpremultiply(Span<Color32> pixels)
    {
        foreach (ref Color32 pixel in pixels)
        {
            if (pixel is { A: not (0 or 255) and var alpha })
                pixel = new(Divide(pixel.R, alpha), Divide(pixel.G, alpha), Divide(pixel.B, alpha), alpha);
        }

        static byte Divide(byte channel, byte alpha) => (byte)Math.Min(255, (channel * 255 + alpha / 2) / alpha);
    }

    public static void SavePng(Texture texture, string path) => File.WriteAllBytes(path, texture.ToPng());

    /// <summary>Destroys the texture with its owner.</summary>
    public static void BuryTogether(EngineObject owner, Texture texture) => owner.Destroyed += _ => texture.DestroyNow();
}
