namespace Lanternloft.UI;

public enum LoopType
{
    Restart,

    /// <summary>Every other loop runs back.</summary>
    Yoyo,
}

/// <summary>
/// Where a tween stands in its loops. On the boundary between two, <see cref="Position"/> is the whole duration and the loop is
/// already counted, so that the end of that loop shows and not the start of the next.
/// </summary>
public struct TweenTiming(float duration)
{
    public const int Infinite = -1;

    /// <summary>The seconds of one loop.</summary>
    public float Duration { get; } = duration;

    public int Loops { get; internal set; } = 1;
    public LoopType LoopType { get; internal set; }
    public float Position { get; private set; }
    public int CompletedLoops { get; private set; }
    public bool IsBackwards { get; internal set; }

    public readonly bool IsInfinite => Loops == Infinite;
    public readonly bool HasLoops => IsInfinite || Loops > 1;
    public readonly bool IsComplete => Loops >= 1 && CompletedLoops == Loops;
    public readonly bool IsAtStart => CompletedLoops == 0 && Position <= 0;
    public readonly bool HasRoadLeft => IsBackwards ? !IsAtStart : !IsComplete;

    /// <summary>From 0 to 1 along the way from start to end, before easing.</summary>
    public readonly float Normalized
    {
        get
        {
            if (Duration <= 0) return 1;

            float share = Position / Duration;
            bool runsBack = LoopType == LoopType.Yoyo && HasLoops && CompletedLoops.IsEven() == (Position >= Duration);
            return runsBack ? 1 - share : share;
        }
    }

    /// <summary>Where it would stand that many seconds later.</summary>
    internal readonly (float Position, int CompletedLoops) After(float seconds)
    {
        if (Duration <= 0) return (0, IsInfinite ? CompletedLoops + 1 : Loops);

        float position = (Position < Duration ? Position : 0) + (IsBackwards ? -seconds : seconds);
        int loops = CompletedLoops;
        if (position < 0 || position >= Duration)
        {
            double crossed = Math.Floor(position / (double)Duration);
            position = (float)(position - crossed * Duration);
            loops = (int)(loops + crossed);

            // Rounding can leave the rest as long as a whole loop.
            if (position >= Duration) (position, loops) = (0, loops + 1);
        }

        if (loops < 0) return (0, 0);
        return !IsInfinite && loops >= Loops ? (Duration, Loops) : (position, loops);
    }

    internal void MoveTo(float position, int completedLoops) =>
        (Position, CompletedLoops) = (position <= 0 && completedLoops > 0 ? Duration : position, completedLoops);
}
