namespace Lanternloft.Services;

/// <summary>Listens for the pattern of taps with which a device asks to become a tester's. It grants nothing by itself.</summary>
public sealed class CandySequence
{
    public const byte Left = 1, Right = 2;

    const double MaxGapSeconds = 1;

    int _next;
    double _lastTapAt;

    internal static ReadOnlySpan<byte> Pattern =>
    [
        Left, Left, Right, Right, Left, Right, Left, Right, Right, Right,
        Left, Left, Left, Right, Left, Right, Right, Left, Left, Right,
    ];

    /// <returns>Whether this tap completes the pattern.</returns>
    public bool Tap(byte place, double now)
    {
        if (now - _lastTapAt > MaxGapSeconds || place != Pattern[_next]) _next = 0;
        _lastTapAt = now;
        if (place != Pattern[_next]) return false;

        _next = (_next + 1) % Pattern.Length;
        return _next == 0;
    }
}
