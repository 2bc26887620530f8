using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.World;

public enum CameraTargetType : byte { Cat, Lobby, TopBox, MoveInBox }

/// <summary>A floor of the tower to look at.</summary>
public readonly record struct CameraTarget(CameraTargetType Type, int Argument = 0)
{
    public static CameraTarget Lobby => new(CameraTargetType.Lobby);

    public static CameraTarget TopBox => new(CameraTargetType.TopBox);

    /// <summary>Where the next cat's room will be.</summary>
    public static CameraTarget MoveInBox => new(CameraTargetType.MoveInBox);

    public static CameraTarget Cat(CatType catType) => new(CameraTargetType.Cat, (int)catType);
}

/// <summary>The world's height of each <see cref="CameraTarget"/>.</summary>
public sealed class CameraPosResolver(CatRepo catRepo)
{
    public static float GetPositionOfLobby() => 4.7f;

    public float GetPositionOf(CatType catType) => TowerGeometry.CalculateBoxWorldY(catRepo.GetFloor(catType));

    public float ResolveY(CameraTarget target) => target.Type switch
    {
        CameraTargetType.Cat => GetPositionOf((CatType)target.Argument),
        CameraTargetType.Lobby => GetPositionOfLobby(),
        CameraTargetType.TopBox => TowerGeometry.CalculateBoxWorldY(catRepo.Count - 1),
        CameraTargetType.MoveInBox => TowerGeometry.CalculateBoxWorldY(catRepo.Count),
        _ => throw new ArgumentOutOfRangeException(nameof(target), target, "There is no such place in the tower."),
    };
}

/// <summary>Finds where the player has most to do on coming home.</summary>
public sealed class CameraTargetResolver(QuestManager questManager, OtherlandEntranceNewMark otherlandEntranceNewMark)
{
    enum MissionState : byte { None, AcceptableOrCompletable, InProgress }

    public CameraTarget Resolve()
    {
        MainQuestProvider quests = questManager.MainQuestProvider;
        MissionState side = GetMissionState(questManager.SideMissionProvider, out CameraTarget sideRoom);
        MissionState main = GetMissionState(quests, out CameraTarget mainRoom);

        if (side == MissionState.AcceptableOrCompletable) return sideRoom;
        if (main == MissionState.AcceptableOrCompletable) return mainRoom;
        if (otherlandEntranceNewMark) return CameraTarget.Lobby;
        if (side == MissionState.InProgress) return sideRoom;
        if (main == MissionState.InProgress) return mainRoom;
        if (quests.TryGetNextCatToUnlock(out _)) return CameraTarget.MoveInBox;

        return quests.TryResolveQuestKey(out QuestKey quest) && (quest.IsTotem(out CatType cat) || quest.IsTreasure(out cat))
            ? CameraTarget.Cat(cat)
            : CameraTarget.TopBox;
    }

    MissionState GetMissionState(IMissionProvider provider, out CameraTarget room)
    {
        bool hasMission = provider.TryGetCurrentMissionKey(out MissionKey mission, out bool isPending);
        room = CameraTarget.Cat(mission.Cat);
        return !hasMission ? MissionState.None
            : isPending || questManager.MissionProgressProvider.IsFulfilled(mission) ? MissionState.AcceptableOrCompletable
            : MissionState.InProgress;
    }
}
