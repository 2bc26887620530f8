namespace Lanternloft.UI;

/// <summary>Remembers what a call to action last showed, so that a screen can nudge the button when that changes.</summary>
public struct CtaNudge<T> where T : struct
{
    T? _shown;

    public void Open(T shown) => _shown = shown;

    /// <summary>Whether to nudge. The first value never does.</summary>
    public bool Step(T shown)
    {
        bool hasChanged = _shown is { } before && !EqualityComparer<T>.Default.Equals(before, shown);
        _shown = shown;
        return hasChanged;
    }
}
