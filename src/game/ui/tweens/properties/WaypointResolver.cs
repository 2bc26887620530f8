namespace Lanternloft.UI;

/// <summary>Leads through offsets, evenly spaced in time, and back to the start. Each leg is eased by itself.</summary>
sealed class WaypointResolver : IValueResolver
{
    const int FewestSegments = 2;

    readonly Vector2[] _offsets;   // the first and the last stay zero

    WaypointResolver(int vibrato, float duration)
    {
        float swings = vibrato * duration;
        _offsets = new Vector2[(float.IsFinite(swings) ? Math.Max((int)swings, FewestSegments) : FewestSegments) + 1];
    }

    int SegmentCount => _offsets.Length - 1;

    public static WaypointResolver Punch(Vector2 direction, float duration, int vibrato, float elasticity)
    {
        var punch = new WaypointResolver(vibrato, duration);
        for (int i = 1; i < punch.SegmentCount; i++)
        {
            punch._offsets[i] = direction;
            direction *= -Math.Clamp(elasticity, 0, 1);
        }
        return punch;
    }

    public static WaypointResolver Shake(Vector2 strength, float duration, int vibrato)
    {
        var shake = new WaypointResolver(vibrato, duration);
        float angle = Rng.Shared.Float(0, MathF.Tau);
        for (int i = 1; i < shake.SegmentCount; i++)
        {
            angle += Rng.Shared.Float(-MathF.PI / 2, MathF.PI / 2) - MathF.PI;   // roughly away from the last point
            shake._offsets[i] = strength * Numeric.SinCosApprox(angle);
        }
        return shake;
    }

    public Vector4 Resolve(Tween tween, float position)
    {
        float legs = position * SegmentCount;
        int leg = Math.Clamp(legs.Ceil() - 1, 0, SegmentCount - 1);
        Vector2 offset = Vector2.Lerp(_offsets[leg], _offsets[leg + 1], EaseManager.Evaluate(tween, legs - leg));
        return tween.Values.Start + offset.AsVector4();
    }
}
