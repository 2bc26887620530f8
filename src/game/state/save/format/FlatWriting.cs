using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Google.FlatBuffers;

namespace Lanternloft.State;

/// <summary>Writes structs and vectors in reading order into a builder, which fills its buffer from the back.</summary>
static class FlatWriting
{
    const int MostStructBytes = 64;

    /// <summary>Lays the members out as FlatBuffers does: each aligned to its own size, with zeros in the gaps.</summary>
    public static int PutStruct(this FlatBufferBuilder b, params ReadOnlySpan<Member> members)
    {
        Span<byte> bytes = stackalloc byte[MostStructBytes];
        int size = 0, alignment = 1;
        foreach (Member member in members)
        {
            size = RoundUp(size, member.Size);
            BinaryPrimitives.WriteUInt64LittleEndian(bytes[size..], member.Value);
            size += member.Size;
            alignment = Math.Max(alignment, member.Size);
        }
        size = RoundUp(size, alignment);

        b.Prep(alignment, size);
        b.PutBytes(bytes[..size]);
        return b.Offset;
    }

    public static int PutStructs<T>(this FlatBufferBuilder b, ReadOnlySpan<T> structs) where T : unmanaged, IFlattable
    {
        b.StartVector(Unsafe.SizeOf<T>(), structs.Length, alignment: sizeof(uint));
        for (int i = structs.Length - 1; i >= 0; i--) structs[i].Flat(b);
        return b.EndVector().Value;
    }

    public static int PutScalars<T>(this FlatBufferBuilder b, ReadOnlySpan<T> scalars) where T : unmanaged
    {
        b.StartVector(Unsafe.SizeOf<T>(), scalars.Length, alignment: Unsafe.SizeOf<T>());
        b.PutBytes(MemoryMarshal.AsBytes(scalars));
        return b.EndVector().Value;
    }

    static void PutBytes(this FlatBufferBuilder b, ReadOnlySpan<byte> bytes)
    {
        for (int i = bytes.Length - 1; i >= 0; i--) b.PutByte(bytes[i]);
    }

    static int RoundUp(int size, int alignment) => (size + alignment - 1) / alignment * alignment;

    /// <summary>A number together with the width of its type.</summary>
    public readonly record struct Member(ulong Value, int Size)
    {
        public static implicit operator Member(byte value) => new(value, sizeof(byte));
        public static implicit operator Member(ushort value) => new(value, sizeof(ushort));
        public static implicit operator Member(uint value) => new(value, sizeof(uint));
        public static implicit operator Member(ulong value) => new(value, sizeof(ulong));
    }
}
