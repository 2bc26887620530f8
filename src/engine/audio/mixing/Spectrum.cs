namespace Lanternloft.Engine;

/// <summary>The last moments of the left channel, and the frequencies in them.</summary>
sealed class Spectrum
{
    public const int Bins = 64;
    const int Window = 2 * Bins;

    static readonly Vector2[] _turns = [.. Enumerable.Range(0, Window).Select(i => TurnOf(2f * i / Window))];

    // It is read without a lock: a window that is torn between two blocks only blurs one answer.
    readonly float[] _recent = new float[Window];

    public void Note(ReadOnlySpan<Vector2> mix)
    {
        int fresh = Math.Min(mix.Length, Window);
        _recent.AsSpan(fresh).CopyTo(_recent);
        for (int i = 1; i <= fresh; i++) _recent[^i] = mix[^i].X;
    }

    public void Measure(Span<float> bins)
    {
        if (bins.Length != Bins) throw new ArgumentException($"A spectrum has {Bins} bins, not {bins.Length}.", nameof(bins));

        for (int bin = 0; bin < Bins; bin++)
        {
            Vector2 sum = default;
            for (int i = 0; i < Window; i++) sum += _recent[i] * _turns[bin * i % Window];
            bins[bin] = sum.Length() / Bins;
        }
    }

    static Vector2 TurnOf(float halfTurns) => new(float.CosPi(halfTurns), float.SinPi(halfTurns));
}
