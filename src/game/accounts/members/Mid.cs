using System.Buffers.Binary;
using System.Globalization;

namespace Lanternloft.Accounts;

/// <summary>The member id: the name of an account. It opens nothing; see <see cref="DeviceSecret"/>.</summary>
public enum Mid : ulong { None }

public static class MidUtils
{
    const int ShownLength = 20;

    // Players quote the shown form to support, so these can never change.
    static readonly (int Rotation, ulong Mask)[] _steps =
    [
        (13, 0x6C0F_B2D9_41A7_E583), (41, 0xD35A_17E8_9C46_0B7F), (7, 0x28E4_C96B_F013_5DA2),
        (29, 0x97B1_4E0C_63DA_F825), (53, 0x4AF6_8D32_B57E_19C0), (19, 0xE109_73A5_2C8F_B64D),
    ];

    public static bool IsValid(this Mid mid) => mid != Mid.None;

    public static bool IsInvalid(this Mid mid) => mid == Mid.None;

    public static string Str(this Mid mid) => ((ulong)mid).ToString(CultureInfo.InvariantCulture);

    /// <summary>The reverse of <see cref="Str"/>.</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Mid mid)
    {
        bool isNumber = ulong.TryParse(text, CultureInfo.InvariantCulture, out ulong value);
        mid = (Mid)value;
        return isNumber;
    }

    /// <summary>The 20 hexadecimal digits that a player sees as their ID. Scrambled for looks, not for secrecy.</summary>
    public static string Encrypt(this Mid mid)
    {
        Span<byte> s = stackalloc byte[sizeof(ulong)];
        BinaryPrimitives.WriteUInt64LittleEndian(s, ScrambleValue((ulong)mid));
        return Convert.ToHexString([s[0], s[1], s[2], s[0], s[3], s[4], s[5], s[1], s[6], s[7]]);
    }

    /// <summary>Fails only on the length: a mistyped ID gives the member id of an account that does not exist.</summary>
    public static bool Decrypt(string? text, out Mid mid)
    {
        mid = Mid.None;
        if (text is not { Length: ShownLength }) return false;

        ulong scrambled = 0;
        foreach (int at in (ReadOnlySpan<int>)[9, 8, 6, 5, 4, 2, 1, 0])
            scrambled = scrambled << 8 | (byte)(Digit(text[2 * at]) << 4 | Digit(text[2 * at + 1]));
        mid = (Mid)UnscrambleValue(scrambled);
        return true;

        static int Digit(char c) => c < 'A' ? c - '0' : c - 'A' + 10;
    }

    static ulong ScrambleValue(ulong value) =>
        _steps.Aggregate(value, (bits, step) => BitOperations.RotateLeft(bits, step.Rotation) ^ step.Mask);

    static ulong UnscrambleValue(ulong value) =>
        _steps.Reverse().Aggregate(value, (bits, step) => BitOperations.RotateRight(bits ^ step.Mask, step.Rotation));
}
