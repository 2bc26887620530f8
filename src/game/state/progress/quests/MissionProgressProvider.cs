using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>How much of what a mission asks for is in the room. The mission's cat must live in the tower.</summary>
public sealed class MissionProgressProvider(CatRepo cats, MissionTable missions)
{
    public InteriorMask GetRequirement(MissionKey key) => missions[key].Reqm;
    public InteriorMask GetInteriorsToCollect(MissionKey key) => cats[key.Cat].InteriorInven.FilterOutOwned(GetRequirement(key));
    public bool IsFulfilled(MissionKey key) => GetInteriorsToCollect(key).None();

    public MissionProgressSummary Summarize(MissionKey key)
    {
        int required = GetRequirement(key).Count;
        return new(required - GetInteriorsToCollect(key).Count, required);
    }
}
