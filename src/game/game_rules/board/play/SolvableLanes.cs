namespace Lanternloft.GameRules;

/// <summary>The lanes that are shown as a good place to go on: logic alone fills another cell there.</summary>
public sealed class SolvableLanes
{
    readonly LaneSet _lanes = new();

    public bool this[Lane lane] => _lanes[lane];

    /// <returns>Whether that changed anything.</returns>
    public bool Set(Lane lane, bool solvable)
    {
        if (_lanes[lane] == solvable) return false;
        _lanes[lane] = solvable;
        return true;
    }

    public void Clear() => _lanes.Clear();
}
