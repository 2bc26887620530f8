using System.Buffers.Binary;
using System.IO.Compression;

namespace Lanternloft.Downloads;

/// <summary>The usual file of an ASTC picture, inside gzip: a header of 16 bytes and then the blocks.</summary>
public static class AstcFile
{
    const uint Magic = 0x5ca1ab13;
    const int HeaderBytes = 16, BlockSizeAt = 4, WidthAt = 7, HeightAt = 10, DepthAt = 13;

    public static byte[] HeaderOf(TextureShape shape)
    {
        byte[] header = new byte[HeaderBytes];
        BinaryPrimitives.WriteUInt32LittleEndian(header, Magic);
        header[BlockSizeAt] = header[BlockSizeAt + 1] = (byte)shape.Format.BlockSide();
        BinaryPrimitives.WriteInt32LittleEndian(header.AsSpan(WidthAt), shape.Width);
        BinaryPrimitives.WriteInt32LittleEndian(header.AsSpan(HeightAt), shape.Height);
        header[BlockSizeAt + 2] = header[DepthAt] = 1;
        return header;
    }

    /// <summary>Any thread may call it. The texture has mipmaps, since pictures are also shown as thumbnails.</summary>
    /// <exception cref="InvalidDataException">The file is not exactly what its header says.</exception>
    public static Texture Read(string path)
    {
        using FileStream file = File.OpenRead(path);
        using var content = new GZipStream(file, CompressionMode.Decompress);
        byte[] header = new byte[HeaderBytes];
        ReadAll(content, header, before: 0, path);
        TextureShape shape = ShapeOf(header, file.Length, path);

        return Texture.Unpack(shape.Width, shape.Height, shape.Format, mipmaps: true, raw =>
        {
            ReadAll(content, raw, before: HeaderBytes, path);
            if (content.ReadByte() >= 0) throw new InvalidDataException($"{path}: more than its header's {shape.Bytes} bytes of blocks");
        });
    }

    static TextureShape ShapeOf(byte[] header, long fileLength, string path)
    {
        if (BinaryPrimitives.ReadUInt32LittleEndian(header) != Magic)
            throw new InvalidDataException($"{path}: not an .astc file");

        var shape = new TextureShape(Side(WidthAt), Side(HeightAt), Format(header[BlockSizeAt], header[BlockSizeAt + 1], path));
        return shape is { Width: >= 1 and <= Texture.LongestSide, Height: >= 1 and <= Texture.LongestSide }
            && PackedBytes.CanHold((int)Math.Min(fileLength, int.MaxValue), shape.Bytes)
            ? shape
            : throw new InvalidDataException($"{path}: a {shape.Width}x{shape.Height} header, past what its file holds");

        int Side(int at) => header[at] | header[at + 1] << 8 | header[at + 2] << 16;
    }

    static PixelFormat Format(byte blockX, byte blockY, string path)
    {
        foreach (PixelFormat format in Enum.GetValues<PixelFormat>())
            if (format.IsAstc() && format.BlockSide() == blockX && blockX == blockY) return format;
        throw new InvalidDataException($"{path}: a {blockX}x{blockY} block");
    }

    static void ReadAll(Stream from, Span<byte> into, int before, string path)
    {
        int read = from.ReadAtLeast(into, into.Length, throwOnEndOfStream: false);
        if (read < into.Length)
            throw new InvalidDataException($"{path}: ends at {before + read} of {before + into.Length} bytes");
    }
}
