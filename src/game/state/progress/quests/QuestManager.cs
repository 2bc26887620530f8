using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>Answers what the player should do next. It reads the player's state anew each time and never changes it.</summary>
public sealed class QuestManager(MainQuestProvider main, SideMissionProvider side, MissionProgressProvider progress)
{
    public MainQuestProvider MainQuestProvider => main;
    public SideMissionProvider SideMissionProvider => side;
    public MissionProgressProvider MissionProgressProvider => progress;

    public static QuestManager For(UserData user) =>
        new(new(Tables.Instance, user), new(user), new(user.CatRepo, Tables.Mission));

    public MissionProvider GetQuestProviderFor(CatType cat) => cat.IsRegular() ? main : side;

    public bool TryGetInProgressMissionKey(CatType cat, out MissionKey key) =>
        GetQuestProviderFor(cat).TryGetInProgressMissionKey(out key) && key.Cat == cat;

    public bool TryGetInProgressMissionKey(CatType cat, out MissionKey key, out MissionProgressSummary summary) =>
        Summarize(TryGetInProgressMissionKey(cat, out key), key, out summary);

    public bool TryGetInProgressMainMissionKey(out MissionKey key, out MissionProgressSummary summary) =>
        Summarize(main.TryGetInProgressMissionKey(out key), key, out summary);

    public bool TryGetInProgressSideMissionKey(out MissionKey key, out MissionProgressSummary summary) =>
        Summarize(side.TryGetInProgressMissionKey(out key), key, out summary);

    public InteriorMask? GetRequirementForInProgressMission(CatType cat) =>
        TryGetInProgressMissionKey(cat, out MissionKey key) ? progress.GetRequirement(key) : null;

    bool Summarize(bool found, MissionKey key, out MissionProgressSummary summary)
    {
        summary = found ? progress.Summarize(key) : default;
        return found;
    }
}
