using System.Buffers.Binary;
using System.Text;
using System.Text.Unicode;

namespace Lanternloft.Wire;

/// <summary>
/// Takes a record apart, trusting none of it. It never throws: after the first failure every read gives zero or nothing, so
/// read all fields and then ask <see cref="Finish"/>.
/// </summary>
public sealed class DataReader(byte[] record)
{
    enum FailureKind : byte { None, Framing, Content }

    FailureKind _failure;
    int _position;

    public bool Failed => _failure != FailureKind.None;

    /// <summary>Whether the record is whole, and only the blob at its end cannot be turned back into its data.</summary>
    public bool ContentFailure => _failure == FailureKind.Content && _position == record.Length;

    /// <summary>What was wrong first, and where; it quotes nothing of the record but lengths.</summary>
    public string? Complaint { get; private set; }

    /// <summary>Whether a web page came instead of a record, as from the sign-in portal of a hotel's network.</summary>
    public bool IsHtml => record is [(byte)'<', var next, ..] && (next == '!' || char.IsAsciiLetter((char)next));

    public byte ReadByte() => TryTake(sizeof(byte), out var bytes) ? bytes[0] : default;

    public bool ReadBool() => ReadByte() != 0;

    public ushort ReadU16() => TryTake(sizeof(ushort), out var bytes) ? BinaryPrimitives.ReadUInt16LittleEndian(bytes) : default;

    public int ReadS32() => (int)ReadU32();

    public uint ReadU32() => TryTake(sizeof(uint), out var bytes) ? BinaryPrimitives.ReadUInt32LittleEndian(bytes) : 0;

    public ulong ReadU64() => TryTake(sizeof(ulong), out var bytes) ? BinaryPrimitives.ReadUInt64LittleEndian(bytes) : 0;

    public string ReadString()
    {
        if (TryTake(ReadS32(), out var bytes) && !Utf8.IsValid(bytes)) Fail(FailureKind.Framing, "text is not UTF-8");
        return Failed ? "" : Encoding.UTF8.GetString(bytes);
    }

    public byte[] ReadBlob() => ReadBlob(out _);

    /// <param name="packed">The blob as it came, for passing on without compressing it again.</param>
    public byte[] ReadBlob(out Blob packed)
    {
        int length = ReadS32(), size = ReadS32();
        bool isWhole = TryTake(length - (long)sizeof(int), out var payload);
        packed = new Blob(payload.IsEmpty ? 0 : size, payload.ToArray());
        if (!isWhole) return [];
        if (packed.Unpack() is { } data) return data;

        Fail(FailureKind.Content, packed.IsSizeInRange
            ? $"lzma decompress failed - dataLen={payload.Length}, precompressionSize={size}"
            : $"precompressionSize out of range: {size}");
        return [];
    }

    /// <returns>Whether nothing failed and nothing is left over.</returns>
    public bool Finish()
    {
        if (_position != record.Length) Fail(FailureKind.Framing, "trailing bytes");
        return !Failed;
    }

    bool TryTake(long count, out ReadOnlySpan<byte> bytes)
    {
        int left = record.Length - _position;
        if (count < 0 || count > left) Fail(FailureKind.Framing, $"need {count} bytes, have {left}");

        bytes = Failed ? default : record.AsSpan(_position, (int)count);
        _position += bytes.Length;
        return !Failed;
    }

    void Fail(FailureKind kind, string reason)
    {
        if (!Failed) (_failure, Complaint) = (kind, $"{reason}, read={_position}, len={record.Length}");
    }
}
