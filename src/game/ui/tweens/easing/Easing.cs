namespace Lanternloft.UI;

/// <summary>The value between a start and an end at a share of the time.</summary>
public delegate float EaseFunc(float start, float end, float value);

/// <summary>Cheap eases for code that moves something by hand. Unlike <see cref="EaseManager"/> they do not clamp.</summary>
public static class Easing
{
    public static float InQuad(float x) => x * x;

    public static float OutQuad(float x) => x * (2 - x);

    public static float OutCubic01(float value) => (value - 1) * (value - 1) * (value - 1) + 1;

    public static float OutSine(float x) => Numeric.SinApprox(x * MathF.PI / 2);

    public static float OutQuad(float start, float end, float value) => float.Lerp(start, end, OutQuad(value));

    public static float InOutQuad(float start, float end, float value) =>
        float.Lerp(start, end, value < 0.5f ? 2 * InQuad(value) : 1 - 2 * InQuad(1 - value));

    public static float InCubic(float start, float end, float value) => float.Lerp(start, end, value * value * value);

    public static float InSine(float start, float end, float value) =>
        float.Lerp(start, end, 1 - Numeric.CosApprox(value * MathF.PI / 2));
}

public static class EaseCache
{
    public static EaseFunc OutQuad { get; } = Easing.OutQuad;

    public static EaseFunc InOutQuad { get; } = Easing.InOutQuad;
}
