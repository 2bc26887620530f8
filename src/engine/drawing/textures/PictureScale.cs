using SkiaSharp;

namespace Lanternloft.Engine;

static class PictureScale
{
    /// <summary>Smoothly scales a readable RGBA texture down, in place, unless it is small enough already.</summary>
    public static void ShrinkTo(Texture texture, int longestSide)
    {
        float scale = (float)longestSide / Math.Max(texture.Width, texture.Height);
        if (scale >= 1) return;

        SKImageInfo before = PictureFile.Describe(texture.Width, texture.Height, texture.IsPremultiplied);
        Vector2 size = Vector2.Max(Vector2.One, texture.Size * scale);
        SKImageInfo after = before.WithSize((int)size.X, (int)size.Y);
        using SKImage source = SKImage.FromPixelCopy(before, texture.Raw);
        using var shrunk = new SKBitmap(after);
        using SKPixmap pixels = shrunk.PeekPixels();
        source.ScalePixels(pixels, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));

        texture.Recreate(after.Width, after.Height, PixelFormat.Rgba8);
        shrunk.GetPixelSpan().CopyTo(texture.Raw);
    }
}
