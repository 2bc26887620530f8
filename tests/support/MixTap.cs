using System.Runtime.InteropServices;

namespace Lanternloft.Tests;

/// <summary>Listens to the final mix while frames pass. It is how a test proves what the player hears.</summary>
sealed class MixTap(Frames frames)
{
    public static float DecibelsOf(ReadOnlySpan<Vector2> sound)
    {
        double power = 0;
        foreach (Vector2 frame in sound) power += frame.LengthSquared();
        return (float)(10 * Math.Log10(power / sound.Length));
    }

    public static float PeakOf(IEnumerable<Vector2> sound) => sound.Max(frame => Math.Max(Math.Abs(frame.X), Math.Abs(frame.Y)));

    /// <summary>Lets the time pass and gives what was heard, left in X and right in Y.</summary>
    public Vector2[] Record(double seconds)
    {
        List<Vector2> heard = [];
        MixListener listener = (samples, _) => heard.AddRange(MemoryMarshal.Cast<float, Vector2>(samples));
        AudioOutput.Tapped += listener;
        frames.Pass(seconds);
        AudioOutput.Tapped -= listener;
        return [.. heard];
    }

    /// <summary>The power of both channels over that time. Silence is negative infinity.</summary>
    public float Decibels(double seconds) => DecibelsOf(Record(seconds));

    /// <summary>Whether nothing at all is heard, once what was just stopped has had a frame to end.</summary>
    public bool IsSilent()
    {
        Record(Frames.FrameSeconds);
        return Decibels(0.2) == float.NegativeInfinity;
    }
}
