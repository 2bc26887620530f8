using System.Buffers.Binary;
using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>Writes a file of records, each a cat's byte and a value of one size, at most one record for each cat.</summary>
public struct PerCatDataWriter(UserLocalStorage storage, string fileName, int valueSize)
{
    readonly byte[] _data = new byte[CatUtils.All.Count * (1 + valueSize)];
    int _ptr;

    public void AddByte(CatType catType, byte value) => AddRecord(catType, sizeof(byte))[0] = value;

    public void AddUInt(CatType catType, uint value) =>
        BinaryPrimitives.WriteUInt32LittleEndian(AddRecord(catType, sizeof(uint)), value);

    /// <summary>Hands the records to the storage; nothing may be added afterwards.</summary>
    public readonly void EnqueueWrite() => storage.EnqueueDataForWriteAndReturn(fileName, _data, _ptr);

    Span<byte> AddRecord(CatType catType, int size)
    {
        Span<byte> record = _data.AsSpan(_ptr, 1 + size);
        _ptr += record.Length;
        record[0] = (byte)catType;
        return record[1..];
    }
}
