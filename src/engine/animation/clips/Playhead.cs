namespace Lanternloft.Engine;

/// <summary>A place in a clip. Moving on, it passes each event once a round; one at the very start counts too.</summary>
struct Playhead(AnimationClip? clip, double seconds)
{
    double _heardUntil = Math.BitDecrement(seconds);

    public readonly AnimationClip? Clip => clip;

    /// <summary>It runs on beyond the clip's end.</summary>
    public readonly double Seconds => seconds;

    public readonly float Length => clip?.Length ?? 0;

    public void Advance(double step, SceneObject owner, ClipNews news)
    {
        if (step <= 0) return;

        seconds += step;
        if (clip is { Events: not [] })
        {
            double round = clip.Loops ? Math.Max(0, Math.Floor(_heardUntil / clip.Length)) : 0;
            do NoteEvents(clip.Events, round * clip.Length, owner, news);
            while (clip.Loops && ++round * clip.Length <= seconds);
        }
        _heardUntil = seconds;
    }

    /// <summary>Moves exactly there, so that no rounding loses an event at that moment.</summary>
    public void AdvanceTo(double moment, SceneObject owner, ClipNews news) =>
        Advance(moment > seconds ? Math.BitIncrement(moment - seconds) : 0, owner, news);

    readonly void NoteEvents(ClipEvent[] events, double roundStart, SceneObject owner, ClipNews news)
    {
        foreach (ClipEvent happening in events)
        {
            double due = roundStart + happening.Time;
            if (due > _heardUntil && due <= seconds) news.NoteEvent(happening, owner);
        }
    }
}
