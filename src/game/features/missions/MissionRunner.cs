using Lanternloft.Ads;
using Lanternloft.Awards;
using Lanternloft.Dialogues;
using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.Popups;
using Lanternloft.State;
using Lanternloft.Tower;
using Lanternloft.UI;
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
    const float ZoomBackSeconds = 0.5f, ZoomedBackEnough = 0.75f;
    const float BeatSeconds = 0.15f, BeatBeforeAd = 0.3f, BeatBeforeGuide = 0.2f;
    const float DiaryFlightSeconds = 1.4f, PencilDelay = 0.2f, PauseBeforeNextWish = 1.7f;

    [Inject] DiContainer _di;
    [Inject] UserData _userData;
    [Inject] ITransactor _transactor;
    [Inject] MainQuestProvider _questProvider;
    [Inject] GameEventBus _eventBus;
    [Inject] LongtakeFlag _longtakeFlag;
    [Inject] InputLock _inputLock;
    [Inject] ScenarioPlayer _scenarioPlayer;
    [Inject] PopupStack _popupStack;
    [Inject] DialogProvider _dialogs;
    [Inject] WorldTapMask _tapMask;
    [Inject] CatIntroGate _introGate;
    [Inject] TowerActor _towerActor;
    [Inject] MoneyEarnFx _earnFx;
    [Inject] MoneyGainFxPlayer _gainFx;
    [Inject] Cameras _cameras;
    [Inject] NextMissionLead _lead;
    [Inject] InterstitialAdsManager _interstitialAdsManager;
    [Inject] CatNewMarks _catNewMarks;
    [Inject] InteriorNewMarks _interiorNewMarks;
    [Inject] Hud _hud;
    [Inject] Noticer _noticer;
    [Inject] IInteriorShopStarter _shopStarter;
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
        BoxStuffOutlineManager.PrewarmOutlineAssets(mission.Cat, Tables.Mission[mission].Reqm);
        _shopStarter.Prewarm();
        using (Occupy())
        {
            _introGate.Release(mission.Cat);
            if (mission.HasAcceptScenario()) await IntroduceAsync(mission);
            else if (!await AskAsync(mission)) return;
        }
        Token.ThrowIfCancellationRequested();

        _transactor.ExecuteMissionStart(mission);
        _eventBus.OnMissionStarted?.Invoke(mission);
        if (mission.IsFirstMainMission()) GuideAfterABeat().Forget();
        else _shopStarter.StartAsync(mission.Cat).Forget();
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
            if (mission.IsLastMissionForRequester()) await WatchDiaryLandAsync(diaryHolds);
        }
        catch
        {
            _gainFx.CountAtOnce(reward);
            throw;
        }

        bool isNewCatDue = mission.IsMain() && _questProvider.TryResolveQuestKey(out QuestKey quest) && quest.IsNewCat(out _);
        Vector2 cat = _cameras.WorldToHUD(_towerActor[mission.Cat].CatActor.Position);
        _earnFx.EarnAsync(reward, cat, isNewCatDue ? 0 : PencilDelay).Forget();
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

    async Task<bool> AskAsync(MissionKey mission)
    {
        SceneObject popup = await _popupStack.OpenMissionInfoAsync(mission, MissionInfoSource.World);
        MissionInfoPopup info = popup.Get<MissionInfoPopup>()!;
        await Wait.While(() => info.IsActive, Token);
        return info.ActionTaken;
    }

    /// <summary>A cat's first wish comes with its story, and cannot be declined.</summary>
    async Task IntroduceAsync(MissionKey mission)
    {
        using var noTaps = _tapMask.Closed();
        if (mission.IsFirstMainMission())
        {
            await _scenarioPlayer.PlayCatIntroAsync(mission.Cat);
            await Wait.Seconds(BeatSeconds, Token);
            return;
        }

        _noticer.Dismiss();   // or the news that the cat has moved in would lie on its first words
        Task? asking = null;
        _popupStack.Prewarm(Address.MissionInfoPopup);
        await _scenarioPlayer.PlayCatIntroAsync(mission.Cat, () => asking = AskMidZoomBackAsync(mission), ZoomBackSeconds);
        await (asking ?? throw new InvalidOperationException("the intro ended without its release"));
        _towerActor[mission.Cat].CatController.ResetPossibleAnchorsAndReattachToRandomAnchor();
    }

    /// <summary>The popup comes while the camera is still settling, so that nothing stands still in between.</summary>
    async Task AskMidZoomBackAsync(MissionKey mission)
    {
        Camera camera = _cameras.World;
        float enough = float.Lerp(camera.OrthographicSize, camera.CalcRefOrthoSize(), ZoomedBackEnough);
        double by = Clocks.Now + ZoomBackSeconds;
        await Wait.Until(() => camera.OrthographicSize >= enough || Clocks.Now >= by, Token);
        await AskAsync(mission);
    }

    async Task GuideAfterABeat()
    {
        using var locked = _inputLock.Lock();
        await Wait.Seconds(BeatBeforeGuide, Token);
        _di.Instantiate<Nonogram_Tutorial_Guide>().RunAsync().Forget();
    }

    async Task CelebrateAsync(MissionKey mission)
    {
        try
        {
            using Undo running = Occupy();
            List<InteriorInfo> unlocked = UnlockInteriorCollector.Collect(mission);
            MarkNews(mission, unlocked);
            _popupStack.Prewarm(Address.TowerLevelUpPopup);
            _dialogs.Prewarm(Address.DialogZoom);
            bool playsAd = mission.IsMain()
                && _interstitialAdsManager.PrepareTowerLevelUpAdIfNecessary((sbyte)MainMissionOrderTable.IndexOf(mission));

            await _scenarioPlayer.PlayMissionCompleteAsync(mission);
            await Wait.Seconds(playsAd ? BeatBeforeAd : BeatSeconds, Token);
            if (playsAd) await _interstitialAdsManager.PlayAdUntilHiddenIfPossible("TowerLevelUp");
            await RunTowerLevelUpAsync(mission, unlocked);
        }
        finally
        {
            // The mission is booked, so the next one must be offered even after a celebration that failed.
            if (!Token.IsCancellationRequested) _eventBus.OnMissionCompleted?.Invoke(mission);
        }
    }

    void MarkNews(MissionKey mission, List<InteriorInfo> unlocked)
    {
        if (mission.GetRelationshipAfterComplete() is not Relationship.Zero and var relationship)
        {
            _catNewMarks.SetUnlockedTriviaOnRelationship(mission.Cat, relationship);
            _catNewMarks.TryCommit();
        }
        foreach (InteriorInfo interior in unlocked) _interiorNewMarks.Set(interior.Key);
        _interiorNewMarks.TryCommit();
    }

    async Task RunTowerLevelUpAsync(MissionKey mission, List<InteriorInfo> unlocked)
    {
        Token.ThrowIfCancellationRequested();
        MissionTelly.LevelUp();
        SceneObject popup = await _popupStack.OpenTowerLevelUpAsync(mission, unlocked);
        popup.Get<TowerLevelUpPopup>()!.PlayAsync().Forget();
        await Wait.Until(() => popup.IsDestroyed, Token);
        MissionTelly.LevelUpClosed();
    }

    /// <summary>The diary flies to the album's button, which must be there to catch it.</summary>
    async Task WatchDiaryLandAsync(HoldBag holds)
    {
        holds.Add(_hud.Declare(HomeGroups.BottomLeft, MoneyReadouts.None));
        holds.Add(_inputLock.Lock());
        await Wait.Seconds(DiaryFlightSeconds, Token);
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
