using System.Text;

namespace Lanternloft.Foundation;

/// <summary>A colour without opacity.</summary>
public readonly record struct Color24(byte R, byte G, byte B)
{
    public Color24(int hash) : this((byte)hash, (byte)(hash >> 8), (byte)(hash >> 16)) { }

    public int Hash => R | G << 8 | B << 16;

    public Color F32(float alpha = 1) => new(R / 255f, G / 255f, B / 255f, alpha);

    /// <summary>Overwrites six characters of the builder with the colour's hexadecimal digits.</summary>
    public void PutHexInplace(StringBuilder builder, int index)
    {
        Span<char> digits = stackalloc char[6];
        Convert.TryToHexString([R, G, B], digits, out _);
        foreach (char digit in digits)
            builder[index++] = digit;
    }

    public string ToSharpHex() => $"#{R:X2}{G:X2}{B:X2}";
    public override string ToString() => ToSharpHex();
}
