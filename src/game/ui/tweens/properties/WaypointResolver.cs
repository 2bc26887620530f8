namespace Lanternloft.UI;

/// <summary>
/// Leads through offsets, evenly spaced in time, and back to the start. Each leg is eased by itself. Such a tween has no use for
/// an end value, so it keeps its <see cref="Plan"/> there, and starting one allocates nothing.
/// </summary>
sealed class WaypointResolver : IValueResolver
{
    /// <summary>The plan's trait is its elasticity.</summary>
    public static readonly WaypointResolver Punch = new(static (swing, elasticity) => new(MathF.Pow(-elasticity, swing - 1)));

    /// <summary>The plan's trait is a random number from 0 to 1, from which all its directions follow.</summary>
    public static readonly WaypointResolver Shake = new(ShakeDirection);

    const int FewestSegments = 2;

    readonly Func<int, float, Vector2> _shareOfReach;

    WaypointResolver(Func<int, float, Vector2> shareOfReach) => _shareOfReach = shareOfReach;

    public static Vector4 Plan(Vector2 reach, float duration, int vibrato, float trait)
    {
        float swings = vibrato * duration;
        return new(reach, float.IsFinite(swings) ? Math.Max((int)swings, FewestSegments) : FewestSegments, trait);
    }

    public Vector4 Resolve(Tween tween, float position)
    {
        Vector4 plan = tween.Values.End;
        int segments = (int)plan.Z;
        float legs = position * segments;
        int leg = Math.Clamp(legs.Ceil() - 1, 0, segments - 1);
        Vector2 offset = Vector2.Lerp(Waypoint(leg), Waypoint(leg + 1), EaseManager.Evaluate(tween, legs - leg));
        return tween.Values.Start + offset.AsVector4();

        Vector2 Waypoint(int i) => i == 0 || i == segments ? Vector2.Zero : plan.AsVector2() * _shareOfReach(i, plan.W);
    }

    static Vector2 ShakeDirection(int swing, float seed)
    {
        float angle = seed * MathF.Tau;
        uint random = BitConverter.SingleToUInt32Bits(seed);
        for (int i = 0; i < swing; i++)
        {
            random = random * 1664525 + 1013904223;
            angle += MathF.PI * (0.5f + random / (float)uint.MaxValue);   // roughly away from the last point
        }
        return Numeric.SinCosApprox(angle);
    }
}
