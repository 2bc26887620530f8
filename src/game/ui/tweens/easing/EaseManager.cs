namespace Lanternloft.UI;

/// <summary>Turns a share of the time, from 0 to 1, into a share of the way.</summary>
public static class EaseManager
{
    /// <summary>Makes a back ease overshoot by a tenth. To an elastic ease the same number is its amplitude.</summary>
    public const float DefaultOvershoot = 1.70158f;

    const float ElasticPeriod = 0.3f;
    const float InOutElasticPeriod = 0.45f;
    const float InOutBackGain = 1.525f;   // each half goes half the way, and still overshoots by a tenth of the whole
    const int BisectionSteps = 40;

    public static bool IsBack(this Ease ease) => ease is Ease.InBack or Ease.OutBack or Ease.InOutBack;

    public static bool IsElastic(this Ease ease) => ease is Ease.InElastic or Ease.OutElastic or Ease.InOutElastic;

    public static float Evaluate(Tween tween, float t) =>
        Evaluate(tween.easeType, tween.easeCurve, t, tween.easeOvershootOrAmplitude);

    /// <param name="curve">For <see cref="Ease.Curve"/>. It is stretched so that its last key comes at 1.</param>
    public static float Evaluate(Ease ease, KeyedCurve? curve, float t, float overshoot = DefaultOvershoot)
    {
        if (ease != Ease.Curve) return EvaluateEquation(ease, t, overshoot);

        ArgumentNullException.ThrowIfNull(curve);
        return curve.Evaluate(Math.Clamp(t, 0, 1) * curve.Keys[^1].Time);
    }

    /// <summary>Exactly 0 up to the time 0, and exactly 1 from the time 1 on.</summary>
    public static float EvaluateEquation(Ease easeType, float t, float overshoot = DefaultOvershoot)
    {
        if (t <= 0) return 0;
        if (t >= 1) return 1;

        float p = t - 1;
        return easeType switch
        {
            Ease.Linear => t,
            Ease.InSine => 1 - (float)Math.Cos(t * Math.PI / 2),
            Ease.OutSine => (float)Math.Sin(t * Math.PI / 2),
            Ease.InQuad => t * t,
            Ease.OutQuad => t * (2 - t),
            Ease.InCubic => t * t * t,
            Ease.OutCubic => p * p * p + 1,
            Ease.InQuart => t * t * t * t,
            Ease.OutQuart => 1 - p * p * p * p,
            Ease.InQuint => t * t * t * t * t,
            Ease.OutQuint => p * p * p * p * p + 1,
            Ease.InExpo => Decay(-p),
            Ease.OutExpo => 1 - Decay(t),
            Ease.InCirc => 1 - MathF.Sqrt(1 - t * t),
            Ease.OutCirc => MathF.Sqrt(1 - p * p),
            Ease.InElastic => ElasticIn(t, overshoot, ElasticPeriod),
            Ease.OutElastic => ElasticOut(t, overshoot, ElasticPeriod),
            Ease.InBack => t * t * ((overshoot + 1) * t - overshoot),
            Ease.OutBack => p * p * ((overshoot + 1) * p + overshoot) + 1,
            Ease.InBounce => 1 - BounceOut(1 - t),
            Ease.OutBounce => BounceOut(t),

            Ease.InOutElastic when t < 0.5f => ElasticIn(2 * t, overshoot, InOutElasticPeriod) / 2,
            Ease.InOutElastic => ElasticOut(2 * t - 1, overshoot, InOutElasticPeriod) / 2 + 0.5f,
            Ease.InOutBack => InOut(t, Ease.InBack, Ease.OutBack, overshoot * InOutBackGain),

            // In each family the numbers run in, out, in-out.
            Ease.InOutSine or Ease.InOutQuad or Ease.InOutCubic or Ease.InOutQuart or Ease.InOutQuint or Ease.InOutExpo
                or Ease.InOutCirc or Ease.InOutBounce => InOut(t, easeType - 2, easeType - 1, overshoot),

            Ease.Smoothstep => t * t * (3 - 2 * t),
            Ease.Smootherstep => t * t * t * (t * (6 * t - 15) + 10),
            Ease.CssEase => CubicBezier(t, 0.25, 0.1, 0.25, 1),
            Ease.CssEaseIn => CubicBezier(t, 0.42, 0, 1, 1),
            Ease.CssEaseOut => CubicBezier(t, 0, 0, 0.58, 1),
            Ease.CssEaseInOut => CubicBezier(t, 0.42, 0, 0.58, 1),
            _ => throw NoEquation(easeType),
        };
    }

    static ArgumentOutOfRangeException NoEquation(Ease easeType) => new(nameof(easeType), easeType, "This ease has no equation.");

    static float InOut(float t, Ease first, Ease second, float overshoot) => t < 0.5f
        ? EvaluateEquation(first, 2 * t, overshoot) / 2
        : EvaluateEquation(second, 2 * t - 1, overshoot) / 2 + 0.5f;

    static float Decay(float t) => (float)double.Exp2(-10 * t);

    static float ElasticIn(float t, float amplitude, float period) => -Decay(1 - t) * Wave(t - 1, amplitude, period);

    static float ElasticOut(float t, float amplitude, float period) => Decay(t) * Wave(t, amplitude, period) + 1;

    /// <summary>A sine that is shifted to be -1 at the time 0, which an amplitude below 1 could not reach.</summary>
    static float Wave(float t, float amplitude, float period)
    {
        double height = Math.Max(amplitude, 1);
        return (float)(height * Math.Sin(t * Math.Tau / period - Math.Asin(1 / height)));
    }

    static float BounceOut(float t)
    {
        var (peakTime, peak) = t switch
        {
            < 4f / 11 => (0f, 0f),
            < 8f / 11 => (6f / 11, 0.75f),
            < 10f / 11 => (9f / 11, 0.9375f),
            _ => (10.5f / 11, 0.984375f),
        };
        return 7.5625f * (t - peakTime) * (t - peakTime) + peak;
    }

    static float CubicBezier(float t, double x1, double y1, double x2, double y2)
    {
        double low = 0, high = 1, u = 0.5;
        for (int step = 0; step < BisectionSteps; step++)
        {
            if (Bezier(u, x1, x2) < t) low = u;
            else high = u;
            u = (low + high) / 2;
        }
        return (float)Bezier(u, y1, y2);
    }

    static double Bezier(double u, double p1, double p2) => 3 * (1 - u) * u * ((1 - u) * p1 + u * p2) + u * u * u;
}
