namespace Lanternloft.Foundation;

/// <summary>A colour in the Oklab space, where equal steps look equally large: for mixing, lightening and darkening.</summary>
/// <param name="L">The lightness, from 0 for black to 1 for white.</param>
/// <param name="A">From green to red.</param>
/// <param name="B">From blue to yellow.</param>
public readonly record struct OkLab(float L, float A, float B)
{
    const float GamutTolerance = 0.0001f;

    /// <summary>The colour's alpha does not count.</summary>
    public static OkLab FromSrgb(Color color) => FromLinear(Linear(color.R), Linear(color.G), Linear(color.B));

    public static OkLab FromLinear(float r, float g, float b)
    {
        float l = MathF.Cbrt(0.4122214708f * r + 0.5363325363f * g + 0.0514459929f * b);
        float m = MathF.Cbrt(0.2119034982f * r + 0.6806995451f * g + 0.1073969566f * b);
        float s = MathF.Cbrt(0.0883024619f * r + 0.2817188376f * g + 0.6299787005f * b);
        return new(
            0.2104542553f * l + 0.7936177850f * m - 0.0040720468f * s,
            1.9779984951f * l - 2.4285922050f * m + 0.4505937099f * s,
            0.0259040371f * l + 0.7827717662f * m - 0.8086757660f * s);
    }

    /// <summary>From an sRGB channel to the amount of light.</summary>
    public static float Linear(float channel) =>
        channel <= 0.04045f ? channel / 12.92f : MathF.Pow((channel + 0.055f) / 1.055f, 2.4f);

    /// <summary>From an amount of light, clamped to 0..1, to an sRGB channel.</summary>
    public static float Encode(float light)
    {
        light = Math.Clamp(light, 0, 1);
        return light <= 0.0031308f ? 12.92f * light : 1.055f * MathF.Pow(light, 1 / 2.4f) - 0.055f;
    }

    /// <summary>Linear red, green and blue. They leave 0..1 for a colour that no screen can show.</summary>
    public Vector3 ToLinear()
    {
        float l = Cube(L + 0.3963377774f * A + 0.2158037573f * B);
        float m = Cube(L - 0.1055613458f * A - 0.0638541728f * B);
        float s = Cube(L - 0.0894841775f * A - 1.2914855480f * B);
        return new(
            4.0767416621f * l - 3.3077115913f * m + 0.2309699292f * s,
            -1.2684380046f * l + 2.6097574011f * m - 0.3413193965f * s,
            -0.0041960863f * l - 0.7034186147f * m + 1.7076147010f * s);
    }

    public bool InGamut()
    {
        Vector3 light = ToLinear();
        return Vector3.GreaterThanOrEqualAll(light, new(-GamutTolerance))
            && Vector3.LessThanOrEqualAll(light, new(1 + GamutTolerance));
    }

    /// <summary>Clamps each channel, which may shift the hue. To keep it, shrink A and B until <see cref="InGamut"/>.</summary>
    public Color ToSrgb(float alpha)
    {
        Vector3 light = ToLinear();
        return new(Encode(light.X), Encode(light.Y), Encode(light.Z), alpha);
    }

    static float Cube(float value) => value * value * value;
}
