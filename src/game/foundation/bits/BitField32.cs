using System.Collections;

namespace Lanternloft.Foundation;

/// <summary>A set of the indices 0 to 31. It is a value: <see cref="Set"/> on a copy or on a readonly field is lost.</summary>
public record struct BitField32 : IEnumerable<int>
{
    uint _data;

    public BitField32(uint data) => _data = data;

    public readonly byte CountBits => (byte)BitOperations.PopCount(_data);

    /// <summary>The lowest member, or -1.</summary>
    public readonly int LSBIndex => IndexOfITh(0);

    public readonly bool this[int index] => (_data >> index & 1) != 0;

    public static BitField32 Single(int index) => new(1u << index);

    /// <summary>The indices below <paramref name="count"/>.</summary>
    public static BitField32 Ones(int count) => new((uint)((1ul << count) - 1));

    public readonly uint GetValue() => _data;

    public void Set(int index) => this |= Single(index);

    public void Unset(int index) => this -= Single(index);

    public readonly bool Any() => _data != 0;

    public readonly bool None() => _data == 0;

    public readonly bool Contains(BitField32 other) => (other - this).None();

    public readonly bool Includes(BitField32 other) => Contains(other);

    /// <inheritdoc cref="BitField64.IndexOfITh"/>
    public readonly int IndexOfITh(int ith) => new BitField64(_data).IndexOfITh(ith);

    /// <inheritdoc cref="BitField64.Random"/>
    public readonly int Random() => new BitField64(_data).Random();

    public readonly BitEnumerator GetEnumerator() => new(_data);

    readonly IEnumerator<int> IEnumerable<int>.GetEnumerator() => GetEnumerator();

    readonly IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public override readonly int GetHashCode() => (int)_data;

    public override readonly string ToString() => _data.ToString("B32");

    public static explicit operator BitField32(byte bits) => new(bits);
    public static explicit operator BitField32(int bits) => new((uint)bits);
    public static explicit operator BitField32(uint bits) => new(bits);
    public static BitField32 operator |(BitField32 a, BitField32 b) => new(a._data | b._data);
    public static BitField32 operator &(BitField32 a, BitField32 b) => new(a._data & b._data);
    public static BitField32 operator -(BitField32 a, BitField32 b) => new(a._data & ~b._data);
}
