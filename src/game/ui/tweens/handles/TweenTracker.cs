using System.Diagnostics.CodeAnalysis;

namespace Lanternloft.UI;

/// <summary>Keeps a tween safely: once that is killed, the tracker is empty, whatever becomes of the pooled object.</summary>
public readonly struct TweenTracker(Tween tween)
{
    readonly Tween? _tween = tween;
    readonly TweenId _id = tween.id;

    Tween? Live => _tween is not null && _tween.StillIs(_id) ? _tween : null;

    public bool IsActive() => Live is not null;

    public bool IsActive([NotNullWhen(true)] out Tween? live) => (live = Live) is not null;

    public bool IsPlaying() => Live is { isPlaying: true, Timing.IsComplete: false };

    /// <summary>Stops it where it stands.</summary>
    public void Kill() => Live?.Kill();

    /// <inheritdoc cref="Tween.RestoreResting"/>
    public void RestoreAndKill() => Live?.RestoreAndKill();

    /// <summary>Jumps to the end, if it has one, with the callbacks.</summary>
    public void Complete() => Live?.Complete(withCallbacks: true);
}
