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

public interface IQuestProvider
{
    /// <summary>The one thing to do next; false when nothing is left.</summary>
    bool TryResolveQuestKey(out QuestKey questKey);
}

/// <summary>What the two tracks share: the accepted mission comes first, else the one that is waiting.</summary>
public abstract class MissionProvider(MissionProgressModel progress) : IMissionProvider, IQuestProvider
{
    public bool TryGetInProgressMissionKey(out MissionKey missionKey) => progress.TryGetMissionKey(out missionKey);

    public bool TryGetPendingMissionKey(out MissionKey missionKey)
    {
        missionKey = default;
        return !progress.InProgress && ResolvePendingMissionKey(out missionKey);
    }

    public bool TryGetCurrentMissionKey(out MissionKey missionKey, out bool pending)
    {
        pending = TryGetPendingMissionKey(out missionKey);
        return pending || TryGetInProgressMissionKey(out missionKey);
    }

    public bool TryResolveQuestKey(out QuestKey questKey)
    {
        if (TryGetCurrentMissionKey(out MissionKey mission, out bool pending))
        {
            questKey = pending ? QuestKey.CreateMissionAccept(mission) : QuestKey.CreateMissionComplete(mission);
            return true;
        }

        QuestKey? quest = QuestBetweenMissions();
        questKey = quest.GetValueOrDefault();
        return quest is not null;
    }

    /// <summary>The next open mission, accepted or not. False if none is left, or if a main one waits for its cat.</summary>
    public abstract bool ResolvePendingMissionKey(out MissionKey missionKey);

    protected virtual QuestKey? QuestBetweenMissions() => null;
}
