using static Lanternloft.UI.TweenAccessors;

namespace Lanternloft.UI;

/// <summary>
/// Punches, shakes and jumps. The vibrato counts swings a second; the elasticity, from 0 to 1, is how much of each swing is left
/// for the next.
/// </summary>
public static class SpecialTweens
{
    /// <summary>Kicks the property out, and lets it swing back to where it was.</summary>
    public static Tween Punch(
        IPropertyAccessor accessor, object target, Vector2 direction, float duration, int vibrato, float elasticity) =>
        Through(WaypointResolver.Punch, accessor, target, duration,
            WaypointResolver.Plan(direction, duration, vibrato, Math.Clamp(elasticity, 0, 1)));

    /// <summary>Jerks the property to random points around where it was.</summary>
    public static Tween Shake(IPropertyAccessor accessor, object target, Vector2 strength, float duration, int vibrato) =>
        Through(WaypointResolver.Shake, accessor, target, duration,
            WaypointResolver.Plan(strength, duration, vibrato, Rng.Shared.Unit())).SetEase(Ease.Linear);

    public static Tween TweenPunchPosition(this Node node, Vector2 punch, float duration, int vibrato, float elasticity) =>
        Punch(TransformLPos, node, punch, duration, vibrato, elasticity);

    public static Tween TweenPunchScale(this Node node, Vector2 punch, float duration, int vibrato, float elasticity) =>
        Punch(TransformScale, node, punch, duration, vibrato, elasticity);

    public static Tween TweenPunchRotationZ(this Node node, float degrees, float duration, int vibrato, float elasticity) =>
        Punch(TransformRotZ, node, new(degrees, 0), duration, vibrato, elasticity);

    /// <summary>Flies in an arc to a point of the world. The power is the height of the arc.</summary>
    public static Tween TweenJump(this Node node, Vector2 end, float duration, float jumpPower) =>
        Tweens.Create(TransformPos, node, end.AsVector4(), duration, new JumpResolver(jumpPower));

    static Tween Through(WaypointResolver waypoints, IPropertyAccessor accessor, object target, float duration, Vector4 plan)
    {
        if (duration <= 0) EngineLog.Error("[Tweening] Tween duration must be greater than 0");
        return Tweens.Create(accessor, target, plan, duration, waypoints);
    }

    sealed class JumpResolver(float jumpPower) : IValueResolver
    {
        public Vector4 Resolve(Tween tween, float position)
        {
            float eased = EaseManager.Evaluate(tween, position);
            var way = new Vector4(Math.Clamp(eased, 0, 1), Math.Clamp(Easing.OutQuad(eased), 0, 1), 0, 0);
            float arc = 4 * eased * (1 - eased);
            return tween.Values.Start + tween.Values.Change * way + Vector4.UnitY * (jumpPower * arc);
        }
    }
}
