using System.Globalization;
using System.Text;

namespace Lanternloft.Foundation;

/// <summary>Decimal texts of small numbers. Those up to 99 are shared, so counters can ask for them in every frame.</summary>
public static class SmallNumberUtils
{
    static readonly string[] _d1 = [.. Enumerable.Range(0, 10).Select(value => $"{value}")];
    static readonly string[] _d2 = [.. Enumerable.Range(0, 100).Select(value => $"{value:D2}")];

    /// <summary>The plain decimal text.</summary>
    public static string Strm(this int value) => value switch
    {
        >= 0 and < 10 => _d1[value],
        >= 10 and < 100 => _d2[value],
        _ => value.ToString(CultureInfo.InvariantCulture),
    };

    public static string Strm(this byte value) => Strm((int)value);
    public static string Strm(this ushort value) => Strm((int)value);
    public static string Strm(this uint value) => value < 100 ? Strm((int)value) : value.ToString(CultureInfo.InvariantCulture);

    public static char D1(this int digit) => (char)('0' + digit);

    /// <summary>Two digits, for 0 to 99 only.</summary>
    public static string D2(this int value) => _d2[value];
    public static string D2(this byte value) => _d2[value];
    public static void D2(this int value, out char c1, out char c2) => (c1, c2) = (D1(value / 10), D1(value % 10));

    public static string D3(this int value) => value.ToString("D3", CultureInfo.InvariantCulture);
    public static string D3(this ushort value) => D3((int)value);

    public static void D3(this int value, out char c1, out char c2, out char c3)
    {
        c1 = D1(value / 100);
        D2(value % 100, out c2, out c3);
    }

    public static string D4(this int value) => value.ToString("D4", CultureInfo.InvariantCulture);
    public static string D4(this ushort value) => D4((int)value);

    /// <summary>Overwrites four characters that the builder already has.</summary>
    public static void D4(this int value, StringBuilder builder, int startIndex)
    {
        for (int place = 3; place >= 0; place--, value /= 10)
            builder[startIndex + place] = D1(value % 10);
    }
}
