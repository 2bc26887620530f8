namespace Lanternloft.Engine;

/// <summary>An sRGB colour with straight alpha, each channel from 0 to 1.</summary>
public record struct Color(float R, float G, float B, float A = 1)
{
    public static Color White => new(1, 1, 1);
    public static Color Black => new(0, 0, 0);
    public static Color Clear => default;

    /// <summary>The opaque colour written as <c>0xRRGGBB</c>.</summary>
    public static Color FromRgb(uint rgb) => Color32.FromRgb(rgb);

    /// <summary>Hue, saturation and value all run from 0 to 1.</summary>
    public static Color FromHsv(float hue, float saturation, float value)
    {
        float sixths = (hue - MathF.Floor(hue)) * 6;
        return new(Channel(5), Channel(3), Channel(1));

        float Channel(int offset)
        {
            float k = (offset + sixths) % 6;
            return value * (1 - saturation * Math.Clamp(MathF.Min(k, 4 - k), 0, 1));
        }
    }

    public readonly (float Hue, float Saturation, float Value) ToHsv()
    {
        float value = MathF.Max(R, MathF.Max(G, B));
        float spread = value - MathF.Min(R, MathF.Min(G, B));
        if (spread == 0) return (0, 0, value);

        float sixths = value == R ? (G - B) / spread : value == G ? 2 + (B - R) / spread : 4 + (R - G) / spread;
        return ((sixths + 6) % 6 / 6, spread / value, value);
    }

    public readonly Vector4 ToVector4() => new(R, G, B, A);

    /// <summary>Mixes all four channels; <paramref name="t"/> is clamped to 0..1.</summary>
    public static Color Lerp(Color from, Color to, float t)
    {
        Vector4 mixed = Vector4.Lerp(from.ToVector4(), to.ToVector4(), Math.Clamp(t, 0, 1));
        return new(mixed.X, mixed.Y, mixed.Z, mixed.W);
    }

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);
}
