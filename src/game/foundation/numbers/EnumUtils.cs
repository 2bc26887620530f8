using System.Runtime.CompilerServices;

namespace Lanternloft.Foundation;

/// <summary>Converts between enumerations and integers in generic code, without boxing.</summary>
public static class EnumUtils
{
    public static T[] GetValues<T>() where T : struct, Enum => Enum.GetValues<T>();

    /// <summary>The value's number. Its type must be one whose every value fits an <see cref="int"/>.</summary>
    public static int S32<T>(this T value) where T : struct, Enum => Type.GetTypeCode(typeof(T)) switch
    {
        TypeCode.SByte => Unsafe.BitCast<T, sbyte>(value),
        TypeCode.Byte => Unsafe.BitCast<T, byte>(value),
        TypeCode.Int16 => Unsafe.BitCast<T, short>(value),
        TypeCode.UInt16 => Unsafe.BitCast<T, ushort>(value),
        TypeCode.Int32 => Unsafe.BitCast<T, int>(value),
        _ => throw new ArgumentOutOfRangeException(nameof(value)),
    };

    /// <summary>The inverse of <see cref="S32"/>.</summary>
    public static T FromS32<T>(int number) where T : struct, Enum => Unsafe.SizeOf<T>() switch
    {
        sizeof(byte) => Unsafe.BitCast<byte, T>((byte)number),
        sizeof(short) => Unsafe.BitCast<short, T>((short)number),
        _ => Unsafe.BitCast<int, T>(number),
    };
}
