using SkiaSharp;

namespace Lanternloft.Engine;

/// <summary>
/// PNG and JPEG files, on any thread. Files start with the top row and pictures in memory with the bottom row: this is
/// where rows are turned over. Pixels to encode are packed RGB or RGBA, told apart by their length.
/// </summary>
public static class PictureFile
{
    public static byte[] EncodePng(ReadOnlySpan<byte> pixels, int width, int height, bool premultiplied = false) =>
        Encode(pixels, Describe(width, height, premultiplied), SKEncodedImageFormat.Png, quality: 100);

    public static byte[] EncodeJpeg(ReadOnlySpan<byte> pixels, int width, int height, int quality = 75) =>
        Encode(pixels, Describe(width, height, premultiplied: false), SKEncodedImageFormat.Jpeg, quality);

    /// <summary>The picture with straight alpha and untouched colours, or none if the file is no whole picture.</summary>
    public static Texture? Decode(ReadOnlySpan<byte> file)
    {
        using SKData data = SKData.CreateCopy(file);
        using SKCodec? codec = SKCodec.Create(data);
        if (codec is null) return null;

        SKImageInfo info = Describe(codec.Info.Width, codec.Info.Height, premultiplied: false);
        if (codec.GetPixels(info, out byte[] topDown) != SKCodecResult.Success) return null;

        var texture = new Texture(info.Width, info.Height);
        TurnOver(topDown, texture.Raw, info.Height);
        return texture;
    }

    /// <summary>Copies the rows of a picture in reverse order.</summary>
    internal static void TurnOver(ReadOnlySpan<byte> from, Span<byte> to, int height)
    {
        int rowLength = from.Length / height;
        for (int row = 0; row < height; row++)
            from.Slice(row * rowLength, rowLength).CopyTo(to[((height - 1 - row) * rowLength)..]);
    }

    internal static SKImageInfo Describe(int width, int height, bool premultiplied) =>
        new(width, height, SKColorType.Rgba8888, premultiplied ? SKAlphaType.Premul : SKAlphaType.Unpremul);

    static byte[] Encode(ReadOnlySpan<byte> pixels, SKImageInfo info, SKEncodedImageFormat format, int quality)
    {
        if (pixels.Length == info.Width * info.Height * 3) pixels = WithAlpha(pixels);
        if (pixels.IsEmpty || pixels.Length != info.BytesSize)
            throw new ArgumentException($"{pixels.Length} bytes are no RGB or RGBA picture of {info.Width} x {info.Height}.");

        using var bitmap = new SKBitmap(info);
        TurnOver(pixels, bitmap.GetPixelSpan(), info.Height);
        using SKData file = bitmap.Encode(format, quality);
        return file.ToArray();
    }

    static byte[] WithAlpha(ReadOnlySpan<byte> rgb)
    {
        byte[] rgba = new byte[rgb.Length / 3 * 4];
        rgba.AsSpan().Fill(byte.MaxValue);
        for (int pixel = 0; pixel < rgb.Length / 3; pixel++)
            rgb.Slice(pixel * 3, 3).CopyTo(rgba.AsSpan(pixel * 4));
        return rgba;
    }
}
