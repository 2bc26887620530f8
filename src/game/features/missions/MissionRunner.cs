using Lanternloft.Awards;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.World;

namespace Lanternloft.Features;

/// <summary>The one place where a mission begins and ends. Callers need not wait: <c>.Forget()</c> the task.</summary>
public interface IMissionRunner
{
    /// <summary>The cat tells its wish, and the mission starts unless the player declines.</summary>
    Task RunAcceptMissionAsync(MissionKey mission);

    /// <summary>Books a fulfilled mission, celebrates it, and leads the player to what comes next.</summary>
    Task RunCompleteMissionAsync(MissionKey mission);
}

public sealed partial class MissionRunner : IMissionRunner
{
    const float PencilDelay = 0.2f, PauseBeforeNextWish = 1.7f;

    [Inject] UserData _userData;
    [Inject] ITransactor _transactor;
    [Inject] MainQuestProvider _questProvider;
    [Inject] GameEventBus _eventBus;
    [Inject] LongtakeFlag _longtakeFlag;
    [Inject] WorldTapMask _tapMask;
    [Inject] MoneyEarnFx _earnFx;
    [Inject] MoneyGainFxPlayer _gainFx;
    [Inject] MissionOffer _offer;
    [Inject] MissionCelebration _celebration;
    [Inject] NextMissionLead _lead;
    [Inject] ScopeCancellation _scope;

    bool _isRunning;

    CancellationToken Token => _scope.Token;

    public async Task RunAcceptMissionAsync(MissionKey mission)
    {
        if (IsBusy()) return;
        if (_userData.MissionProgress.IsTrackBusy(mission))
        {
            L.E($"The track has a mission in progress - mission={mission}");
            return;
        }

        using Hold longtake = _longtakeFlag.Lock();
        using (Occupy())
        {
            if (!await _offer.TellAsync(mission)) return;
        }
        Token.ThrowIfCancellationRequested();

        _transactor.ExecuteMissionStart(mission);
        _eventBus.OnMissionStarted?.Invoke(mission);
        _offer.ShowWhereToBegin(mission);
    }

    public async Task RunCompleteMissionAsync(MissionKey mission)
    {
        if (IsBusy()) return;
        if (!IsReadyToComplete(mission))
        {
            L.E($"The mission {mission} cannot be completed: it is not in progress, or not fulfilled.");
            return;
        }

        using var diaryHolds = new HoldBag();
        using Hold longtake = _longtakeFlag.Lock();
        using var noTaps = _tapMask.Closed();
        using Hold pencilHold = _earnFx.PausePencilUpdate();

        _transactor.ExecuteMissionComplete(mission, out Pencil reward);
        try
        {
            await CelebrateAsync(mission);
            if (mission.IsLastMissionForRequester()) await _celebration.WatchDiaryLandAsync(diaryHolds);
        }
        catch
        {
            _gainFx.CountAtOnce(reward);
            throw;
        }

        bool isNewCatDue = mission.IsMain() && _questProvider.TryResolveQuestKey(out QuestKey quest) && quest.IsNewCat(out _);
        _celebration.PayOut(mission.Cat, reward, isNewCatDue ? 0 : PencilDelay);
        pencilHold.Dispose();
        MissionTelly.Completed(mission, _userData.MissionResult.TotalCompletedMissionCount);

        if (mission.IsMain() && _questProvider.TryGetPendingMissionKey(out MissionKey next)) await LeadOnAsync(mission, next);
        if (isNewCatDue) await _lead.PlayNewCatAvailableLongtakeAsync();
    }

    bool IsBusy()
    {
        if (_isRunning) L.E("Already running.");
        return _isRunning;
    }

    Undo Occupy()
    {
        _isRunning = true;
        return new Undo(() => _isRunning = false);
    }

    bool IsReadyToComplete(MissionKey mission) => _userData.MissionProgress.IsInProgress(mission)
        && _userData.CatRepo[mission.Cat].InteriorInven.Owns(Tables.Mission[mission].Reqm);

    async Task CelebrateAsync(MissionKey mission)
    {
        try
        {
            using Undo running = Occupy();
            await _celebration.PlayAsync(mission);
        }
        finally
        {
            // The mission is booked, so the next one must be offered even after a celebration that failed.
            if (!Token.IsCancellationRequested) _eventBus.OnMissionCompleted?.Invoke(mission);
        }
    }

    async Task LeadOnAsync(MissionKey completed, MissionKey next)
    {
        if (next.Cat != completed.Cat)
        {
            await _lead.WalkToAsync(next.Cat);
            return;
        }

        await Wait.Seconds(PauseBeforeNextWish, Token);
        RunAcceptMissionAsync(next).Forget();
    }
}
