namespace Lanternloft.Foundation;

/// <summary>Lower-case hexadecimal digits, the most significant first.</summary>
public static class Hex
{
    public static char C(int digit) => "0123456789abcdef"[digit];

    public static void To4(ushort value, Span<char> chars, int startIndex) =>
        value.TryFormat(chars.Slice(startIndex, 4), out _, "x4");

    public static string To8(uint value) => value.ToString("x8");
}
