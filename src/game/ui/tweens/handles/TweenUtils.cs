namespace Lanternloft.UI;

/// <summary>Keeping a tween, and waiting for it.</summary>
public static class TweenUtils
{
    /// <summary>The tracker owns the tween from now on: killing by tag no longer finds it.</summary>
    public static TweenTracker Track(this Tween tween)
    {
        tween.tag = null;
        return new(tween);
    }

    /// <summary>Ends when the tween is complete, paused or killed, but not before the next frame.</summary>
    public static async Task PollPlaying(this Tween tween, CancellationToken token = default)
    {
        var tracker = new TweenTracker(tween);
        do await Wait.Frame(token);
        while (tracker.IsPlaying());
    }

    /// <summary>What a routine yields to wait for the tween; none for a killed one.</summary>
    public static RoutineWait? WhilePlaying(this Tween tween) =>
        tween.active ? new TweenWhilePlayingInstruction(new(tween)) : null;

    sealed class TweenWhilePlayingInstruction(TweenTracker tracker) : RoutineWait
    {
        public override bool KeepWaiting => tracker.IsPlaying();
    }
}
