using System.Buffers.Binary;
using SharpCompress.Compressors.LZMA;

namespace Lanternloft.State;

/// <summary>A whole save as one line of text, for support and for moving it by hand: LZMA with its header, in Base64.</summary>
public static class UserDataCompressor
{
    /// <summary>Far more than any save. Pasted text decides how much is allocated, so there has to be a limit.</summary>
    public const int MostBytes = 1 << 20;

    const int PropertiesSize = 5, HeaderSize = PropertiesSize + sizeof(long);
    const int DictionarySize = 1 << 16;

    public static string CompressToBase64(UserData userData) => Convert.ToBase64String(Compress(userData));

    /// <summary>Gives a complete player or throws.</summary>
    public static UserData DecompressFromBase64(string text) =>
        UserData.Unflat(DecompressToBuffer(Convert.FromBase64String(text)));

    public static byte[] Compress(UserData userData)
    {
        byte[] save = userData.Flat();
        var output = new MemoryStream();
        using (var encoder = LzmaStream.Create(new LzmaEncoderProperties(eos: false, DictionarySize), isLzma2: false, output))
        {
            Span<byte> header = stackalloc byte[HeaderSize];
            encoder.Properties.CopyTo(header);
            BinaryPrimitives.WriteInt64LittleEndian(header[PropertiesSize..], save.Length);
            output.Write(header);
            encoder.Write(save);
        }
        return output.ToArray();
    }

    /// <exception cref="ArgumentException">The header is incomplete or states an impossible length.</exception>
    /// <exception cref="InvalidDataException">What follows the header is damaged.</exception>
    public static byte[] DecompressToBuffer(byte[] compressed)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(compressed.Length, HeaderSize);
        int length = BinaryPrimitives.ReadInt32LittleEndian(compressed.AsSpan(PropertiesSize));
        ArgumentOutOfRangeException.ThrowIfNegative(length);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(length, MostBytes);

        // The decoder allocates the dictionary that the header asks for, though it never looks back further than the length.
        byte[] properties = compressed[..PropertiesSize];
        BinaryPrimitives.WriteInt32LittleEndian(properties.AsSpan(1), Math.Max(length, DictionarySize));

        byte[] save = new byte[length];
        try
        {
            var input = new MemoryStream(compressed, HeaderSize, compressed.Length - HeaderSize);
            using var decoder = LzmaStream.Create(properties, input, input.Length, length);
            decoder.ReadExactly(save);
        }
        catch (Exception error)   // the decoder has no one type for bad input
        {
            throw new InvalidDataException("The exported save is damaged.", error);
        }
        return save;
    }
}
