using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>A track of missions, of which the player has at most one at a time.</summary>
public interface IMissionProvider
{
    /// <param name="pending">True while the mission is still to be accepted.</param>
    bool TryGetCurrentMissionKey(out MissionKey missionKey, out bool pending);

    bool TryGetPendingMissionKey(out MissionKey missionKey);
    bool TryGetInProgressMissionKey(out MissionKey missionKey);
}
