using System.Buffers.Binary;
using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>Reads what <see cref="PerCatDataWriter"/> wrote, skipping unknown cats and an incomplete last record.</summary>
public struct PerCatDataReader(byte[] data)
{
    int _ptr;

    public static bool TryRead(UserLocalStorage storage, string fileName, out PerCatDataReader reader)
    {
        bool exists = storage.TryRead(fileName, out byte[] bytes);
        reader = new(bytes);
        return exists;
    }

    public bool ReadByte(out CatType catType, out byte value)
    {
        bool found = Next(sizeof(byte), out catType, out int dataPointer);
        value = found ? data[dataPointer] : default;
        return found;
    }

    public bool ReadUInt(out CatType catType, out uint value)
    {
        bool found = Next(sizeof(uint), out catType, out int dataPointer);
        value = found ? BinaryPrimitives.ReadUInt32LittleEndian(data.AsSpan(dataPointer)) : 0;
        return found;
    }

    public bool Next(int valueSize, out CatType catType, out int dataPointer)
    {
        while (_ptr < data.Length - valueSize)
        {
            (catType, dataPointer) = ((CatType)data[_ptr], _ptr + 1);
            _ptr = dataPointer + valueSize;
            if (catType.IsKnown()) return true;

            L.E($"알려지지 않은 CatType 입니다: {(byte)catType}");
        }
        (catType, dataPointer) = (default, 0);
        return false;
    }
}
