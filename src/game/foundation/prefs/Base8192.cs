namespace Lanternloft.Foundation;

/// <summary>A 64-bit number in at most five characters of 13 bits each, the lowest first. 0 is the empty text.</summary>
public static class Base8192
{
    const char Zero = '\uAC00';
    const int Base = 8192;

    public static string EncodeBase8192(ulong value)
    {
        Span<char> digits = stackalloc char[5];
        int count = 0;
        for (; value != 0; value /= Base)
            digits[count++] = (char)(Zero + value % Base);
        return new string(digits[..count]);
    }

    /// <summary>A character that is no digit is logged, and the value is 0.</summary>
    public static bool TryDecodeBase8192ToULong(string encoded, out ulong value)
    {
        value = 0;
        if (encoded.AsSpan().ContainsAnyExceptInRange(Zero, (char)(Zero + Base - 1)))
        {
            L.E("Invalid character in encoded string.");
            return false;
        }

        for (int i = encoded.Length - 1; i >= 0; i--)
            value = value * Base + (ulong)(encoded[i] - Zero);
        return true;
    }
}
