using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>Sends a regular cat's mission to the main track and a premium cat's to the side track.</summary>
public readonly record struct MissionProgressHub(MissionProgressModel Main, MissionProgressModel Side)
{
    public MissionProgressModel Route(MissionKey key) => key.IsMain() ? Main : Side;

    public bool IsInProgress(MissionKey key) => Route(key).IsInProgress(key);

    /// <summary>Whether any mission is in progress on the track of this one.</summary>
    public bool IsTrackBusy(MissionKey key) => Route(key).InProgress;

    public void SetInProgress(MissionKey key) => Route(key).SetInProgress(key);

    public void SetToNotInProgress(MissionKey key)
    {
        if (!Route(key).TryGetMissionKey(out MissionKey current)) L.E("진행 중인 미션이 없습니다.");
        else if (current != key) L.E($"완료를 시도한 미션과 현재 미션이 다릅니다: {key}, {current}");

        Route(key).SetToNotInProgress();
    }

    public void SetAllToNotInProgress()
    {
        Main.SetToNotInProgress();
        Side.SetToNotInProgress();
    }
}
