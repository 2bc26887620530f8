using System.Buffers;
using System.Buffers.Binary;
using System.Text;

namespace Lanternloft.Wire;

/// <summary>Builds a record: its fields one after the other, little-endian, without tags or padding.</summary>
public sealed class DataWriter
{
    readonly ArrayBufferWriter<byte> _buffer = new();

    public DataWriter Add(byte value) => AddRaw([value]);

    public DataWriter Add(bool value) => Add((byte)(value ? 1 : 0));

    public DataWriter Add(ushort value) => AddLowBytes(value, sizeof(ushort));

    public DataWriter Add(int value) => Add((uint)value);

    public DataWriter Add(uint value) => AddLowBytes(value, sizeof(uint));

    public DataWriter Add(ulong value) => AddLowBytes(value, sizeof(ulong));

    public DataWriter Add(string text) => Add(Encoding.UTF8.GetByteCount(text)).AddRaw(Encoding.UTF8.GetBytes(text));

    public DataWriter AddBlob(byte[] data) => AddBlob(Blob.Pack(data));

    public DataWriter AddBlob(Blob blob) =>
        Add(sizeof(int) + blob.Payload.Length).Add(blob.PrecompressionSize).AddRaw(blob.Payload);

    public byte[] GetData() => _buffer.WrittenSpan.ToArray();

    DataWriter AddLowBytes(ulong value, int count)
    {
        BinaryPrimitives.WriteUInt64LittleEndian(_buffer.GetSpan(sizeof(ulong)), value);
        _buffer.Advance(count);
        return this;
    }

    DataWriter AddRaw(ReadOnlySpan<byte> bytes)
    {
        _buffer.Write(bytes);
        return this;
    }
}
