namespace Lanternloft.UI;

/// <summary>Reads and writes one property of a tween's target.</summary>
public interface IPropertyAccessor
{
    Vector4 Read(object target);

    void Write(object target, Vector4 value);
}

/// <summary>Takes a tween along another way than straight from its start to its end.</summary>
public interface IValueResolver
{
    /// <param name="position">From 0 to 1, after looping and before easing.</param>
    Vector4 Resolve(Tween tween, float position);
}

public delegate void TweenSetter<in T>(object target, T value);

/// <summary>
/// Starts tweens of any property; <see cref="TweenCreationExtensions"/> has the usual ones. A new tween eases with
/// <see cref="Ease.OutQuad"/>, writes nothing before its first step, and is killed when it completes.
/// </summary>
public static class Tweens
{
    public static Tween Create(
        IPropertyAccessor accessor, object target, Vector4 endValue, float duration, IValueResolver? resolver)
    {
        Tween tween = TweenManager.Spawn(accessor, target, endValue, duration);
        tween.resolver = resolver;
        return tween;
    }

    public static Tween To(IPropertyAccessor accessor, object target, float endValue, float duration) =>
        To(accessor, target, Vector4.CreateScalar(endValue), duration);

    public static Tween To(IPropertyAccessor accessor, object target, Vector2 endValue, float duration) =>
        To(accessor, target, endValue.AsVector4(), duration);

    public static Tween To(IPropertyAccessor accessor, object target, Vector4 endValue, float duration) =>
        Create(accessor, target, endValue, duration, resolver: null);

    public static Tween Stated(IPropertyAccessor accessor, object target, Vector4 startValue, Vector4 endValue, float duration)
    {
        Tween tween = To(accessor, target, endValue, duration);
        (tween.values.Start, tween.values.Mode) = (startValue, ValueMode.Stated);
        return tween;
    }

    /// <param name="target">Is handed to the setter. If the engine can destroy it, the tween ends with it.</param>
    public static Tween FromTo(object target, TweenSetter<float> setter, float startValue, float endValue, float duration) =>
        Stated(new DelegateFloat(setter), target, Vector4.CreateScalar(startValue), Vector4.CreateScalar(endValue), duration);

    /// <inheritdoc cref="FromTo"/>
    public static Tween FromToInt(object target, TweenSetter<int> setter, int startValue, int endValue, float duration) =>
        FromTo(target, (owner, value) => setter(owner, Rounded(value)), startValue, endValue, duration);

    /// <inheritdoc cref="FromTo"/>
    public static Tween Progress(object target, TweenSetter<float> setter, float duration) =>
        FromTo(target, setter, 0, 1, duration);

    static int Rounded(float value) => float.IsFinite(value) ? (int)MathF.Round(value) : int.MinValue;

    sealed class DelegateFloat(TweenSetter<float> setter) : IPropertyAccessor
    {
        public Vector4 Read(object target) => throw new NotSupportedException("Setter-only accessor: supply a start value");

        public void Write(object target, Vector4 value) => setter(target, value.X);
    }
}
