namespace Lanternloft.GameRules;

/// <summary>The lanes whose blocks are all filled. A lane that is complete stays so.</summary>
public sealed class CompletedLanes(int levelSize)
{
    readonly LaneSet _lanes = new();

    public bool IsLevelCompleted => _lanes.Count == 2 * levelSize;

    public bool IsCompleted(Lane lane) => _lanes[lane];

    public void Add(Lane lane) => _lanes[lane] = true;
}
