using System.Runtime.CompilerServices;

namespace Lanternloft.UI;

/// <summary>The settings of a tween. They can be made until its first step; later ones are logged and change nothing.</summary>
public static class TweenSettingsExtensions
{
    public static Tween SetDelay(this Tween tween, float delay)
    {
        if (CanConfigure(tween)) tween.phase.SetDelay(delay);
        return tween;
    }

    /// <param name="loops">Any negative count means for ever.</param>
    public static Tween SetLoops(this Tween tween, int loops, LoopType loopType = LoopType.Restart)
    {
        if (!CanConfigure(tween)) return tween;

        tween.timing.Loops = loops < 0 ? TweenTiming.Infinite : Math.Max(loops, 1);
        tween.timing.LoopType = loopType;
        return tween;
    }

    public static Tween SetEase(this Tween tween, Ease ease) => tween.SetEase(ease, tween.easeOvershootOrAmplitude);

    /// <param name="overshoot">Of a back ease, or the amplitude of an elastic one.</param>
    public static Tween SetEase(this Tween tween, Ease ease, float overshoot)
    {
        if (CanConfigure(tween)) (tween.easeType, tween.easeCurve, tween.easeOvershootOrAmplitude) = (ease, null, overshoot);
        return tween;
    }

    public static Tween SetEase(this Tween tween, KeyedCurve curve)
    {
        if (CanConfigure(tween)) (tween.easeType, tween.easeCurve) = (Ease.Curve, curve);
        return tween;
    }

    /// <summary>Makes the end value a distance from wherever the property starts.</summary>
    public static Tween SetRelative(this Tween tween)
    {
        if (CanChangeEnds(tween)) tween.values.Mode = ValueMode.ToRelative;
        return tween;
    }

    /// <summary>Starts at this pose, which already shows during the delay.</summary>
    public static Tween From(this Tween tween, Vector4 fromValue)
    {
        if (CanChangeEnds(tween)) (tween.values.Start, tween.values.Mode) = (fromValue, ValueMode.From);
        return tween;
    }

    /// <inheritdoc cref="From(Tween, Vector4)"/>
    public static Tween From(this Tween tween, Vector2 fromValue) => tween.From(fromValue.AsVector4());

    /// <inheritdoc cref="From(Tween, Vector4)"/>
    public static Tween From(this Tween tween, float fromValue) => tween.From(new Vector4(fromValue));

    /// <summary>Turns it round: it runs from the value it was created with to the property's present one.</summary>
    public static Tween FromEndValue(this Tween tween)
    {
        if (!CanChangeEnds(tween)) return tween;

        Vector4 pose = tween.values.End;
        tween.values.End = tween.accessor.Read(tween.target);
        return tween.From(pose);
    }

    public static Tween SetTag(this Tween tween, object tag)
    {
        if (CanConfigure(tween)) tween.tag = tag;
        return tween;
    }

    public static Tween UnsetTag(this Tween tween)
    {
        if (CanConfigure(tween)) tween.tag = null;
        return tween;
    }

    /// <summary>It stays paused at its end, to be rewound or restored, until it is killed or its target is destroyed.</summary>
    public static Tween DisableAutoKill(this Tween tween)
    {
        if (CanConfigure(tween)) tween.autoKill = false;
        return tween;
    }

    /// <summary>Runs once, when the delay is over. It replaces the callback that was set before.</summary>
    public static Tween OnStart(this Tween tween, TweenCallback callback)
    {
        if (CanConfigure(tween)) tween.onStart = callback;
        return tween;
    }

    /// <summary>Does not run for a tween that is killed. It replaces the callback that was set before.</summary>
    public static Tween OnComplete(this Tween tween, TweenCallback callback)
    {
        if (CanConfigure(tween)) tween.onComplete = callback;
        return tween;
    }

    public static Tween OnStart_ActivateTargetHost(this Tween tween) => tween.OnStart(static t => t.TargetHost.SetActive(true));

    public static Tween OnComplete_DeactivateTargetHost(this Tween tween) =>
        tween.OnComplete(static t => t.TargetHost.SetActive(false));

    public static Tween OnComplete_DestroyTargetHost(this Tween tween) => tween.OnComplete(static t => t.TargetHost.Destroy());

    public static Tween OnComplete_DestroyTarget(this Tween tween) =>
        tween.OnComplete(static t => t.TargetAs<EngineObject>().Destroy());

    public static Tween OnComplete_DeactivateTagHost(this Tween tween) =>
        tween.OnComplete(static t => t.TagHost.SetActive(false));

    public static Tween OnComplete_DestroyTagHost(this Tween tween) => tween.OnComplete(static t => t.TagHost.Destroy());

    static bool CanConfigure(Tween tween, [CallerMemberName] string operation = "")
    {
        if (!tween.isConfigurable)
            tween.Complain($"{operation}() on a tween past configuring — already started, or killed: {tween}");
        return tween.isConfigurable;
    }

    static bool CanChangeEnds(Tween tween, [CallerMemberName] string operation = "")
    {
        if (!CanConfigure(tween, operation)) return false;

        if (tween.resolver is not null)
            tween.Complain($"{operation}() ignored — punch/shake/jump return to where they started: {tween}");
        return tween.resolver is null;
    }
}
