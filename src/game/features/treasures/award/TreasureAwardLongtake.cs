using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.Services;
using Lanternloft.Tower;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Features;

/// <summary>Carries a claimed treasure into its cat's room. It changes nothing that is saved.</summary>
public interface ITreasureAwardLongtake
{
    /// <summary>Readies the room, while the trove still covers it.</summary>
    void SetUp(TreasureKey key);

    /// <summary>Makes the treasure that will fly, where that thumbnail is.</summary>
    Node CreateControl(Node oldThumbnail, TreasureKey key);

    /// <summary>Stands down by itself, however it ends.</summary>
    Task RunAsync(Node control, TreasureKey key);

    /// <summary>Undoes the set-up, and leaves the treasure in its place.</summary>
    void StandDown(TreasureKey key);
}

public sealed partial class TreasureAwardLongtake : ITreasureAwardLongtake
{
    const float ThumbnailSide = 100, StraySeconds = 60, PlaceSeconds = 2, ThanksSeconds = 2.7f;
    const float TravelSeconds = 1, TowerHalfWidth = 8, SlowCamera = 0.4f, TuneLingersSeconds = 5;

    [Inject] UICanvas _canvas;
    [Inject] ScopeCancellation _scope;
    [Inject] LongtakeFlag _longtakeFlag;
    [Inject] TowerActor _towerActor;
    [Inject] CatOutings _outings;
    [Inject] CatBubbleManager _bubbleManager;
    [Inject] Cameraman _cameraman;
    [Inject] Cameras _cameras;
    [Inject] WorldTapMask _tapMask;
    [Inject] CatActorHideFlag _catActorHideFlag;
    [Inject] CatAnchorShuffleFlag _catAnchorShuffleFlag;
    [Inject] PopupStack _popupStack;
    [Inject] Instantiator _instantiator;
    [Inject] SceneObjectReg _sceneObjects;
    [Inject] Hud _hud;
    [Inject] Badges _badges;
    [Inject] Noticer _noticer;
    [Inject] HomeWorld _world;
    [Inject] BoxStuffOutlineManager _outlines;

    // The holds that last for the whole award, and those that end or pause on its way.
    readonly List<IDisposable> _holds = [];
    IDisposable? _troveDot, _catsHidden, _framed;
    PlacementZoom? _zoom;

    CancellationToken Home => _scope.Token;

    public void SetUp(TreasureKey key)
    {
        FA.Begin("TreasureAwardLongtake_SetUp").TreasureKey(key).Log();
        StuffPlacer.Prewarm();
        if (_holds is not [])
        {
            L.E("a claim's longtake is up");
            ReleaseAll();
        }

        _holds.AddRange(
            _bubbleManager.OverTake(CatBubbleMask.SpeechBubble), _longtakeFlag.Lock(), _catAnchorShuffleFlag.Pin(),
            _tapMask.Closed());
        _catsHidden = _catActorHideFlag.Hide();
        _outings.CallBack(key.CatType);

        BoxActor box = _towerActor[key.CatType];
        box.AttachCatToTreasureAnchor(key.Index);
        _instantiator.Prewarm(Address.TreasurePlaceFx);
        if (key.Index.IsLast()) SetUpTheLast(box);
        else _zoom = PlacementZoom.In(_cameraman, box);
    }

    public Node CreateControl(Node oldThumbnail, TreasureKey key)
    {
        Node control = StuffPlacer.InstantiateControl(key, _canvas.EffectRoot, oldThumbnail.LocalScale.X * ThumbnailSide);
        Obj.DestroyStray(control.SceneObject, StraySeconds);
        control.LocalPosition += _canvas.EffectRoot.ToLocal(oldThumbnail.Position) with { Z = 0 };
        return control;
    }

    public async Task RunAsync(Node control, TreasureKey key)
    {
        FA.Log("TreasureAwardLongtake_RunAsync");
        try
        {
            await (key.Index.IsLast() ? RunLastAsync(control, key) : RunNormalAsync(control, key));
        }
        finally
        {
            if (control.IsAlive()) control.SceneObject.Destroy();
            StandDown(key);
        }
    }

    public void StandDown(TreasureKey key)
    {
        FA.Log("TreasureAwardLongtake_TearDown");

        // The holds of a closed home have ended with it.
        if (Home.IsCancellationRequested || !_world.IsAlive()) return;

        _towerActor[key.CatType].ActivateTreasure(key.Index);
        _outlines.TryRemoveWithFade(key, fadeDuration: 0);
        ReleaseAll();
    }

    static void Release(ref IDisposable? hold)
    {
        hold?.Dispose();
        hold = null;
    }

    static async Task LoggedAsync(string step, Func<Task> play)
    {
        FA.Log($"{step}_Start");
        await play();
        FA.Log($"{step}_End");
    }

    void ReleaseAll()
    {
        _zoom?.Out();
        _zoom = null;
        _cameraman.TimeScale = 1;
        Release(ref _troveDot);
        Release(ref _catsHidden);
        Release(ref _framed);
        for (int i = _holds.Count - 1; i >= 0; i--) _holds[i].Dispose();
        _holds.Clear();
    }

    void SetUpTheLast(BoxActor box)
    {
        _troveDot = _badges.HoldDark(BadgeKey.TreasureTrove);
        _framed = _cameraman.Acquire(FramingCameraHandler.Cut(LastFraming.Of(box)));
        _instantiator.Prewarm(Address.Letterbox);
    }

    async Task RunNormalAsync(Node control, TreasureKey key)
    {
        using BgmDuckScope duck = BgmDucking.Scope(volume: 0.5f, imposeDuration: 0.8f, liftDuration: 1);
        await Wait.Seconds(0.3, Home);
        await PlaceTreasureAsync(control, key);
        _zoom?.Out();
        Release(ref _catsHidden);
        await Wait.Seconds(0.2, Home);

        CatType cat = key.CatType;
        CatFx.PlayHeart_Normal(_towerActor[cat].CatActor.Node.Position.XY());
        CatFx.PlayLantern();
        _bubbleManager.Say(cat, cat.SpeechBubble_Thanks(), ThanksSeconds);
        await Wait.Seconds(1, Home);
        _noticer.Show(Form(TK(Lines.TreasureTrove.Noti_TreasurePlaceComplete)).Var_CatName(cat), Noticer.OverTheRoomY);
    }

    async Task PlaceTreasureAsync(Node control, TreasureKey key)
    {
        BoxActor box = _towerActor[key.CatType];
        await StuffPlacer
            .PlaceAsync(control, key, _cameras, box.GetTreasure(key.Index), PlaceSeconds, playJumpSfx: false, onPlaced: null)
            .UntilCut(Home);

        box.ActivateTreasure(key.Index);
        _outlines.TryRemovePlaced(key);
        control.SceneObject.Destroy();
        await TreasureSparkle.PlayAsync(_instantiator, _world, box.TreasureCenter(key.Index).XY(), Home);
    }

    async Task RunLastAsync(Node control, TreasureKey key)
    {
        SceneObject bands = _popupStack.OpenTemplate(
            B.TemplateSync(Address.Letterbox) ?? throw new InvalidOperationException("The letterbox cannot be loaded."));
        try
        {
            Letterbox letterbox = bands.Get<Letterbox>()!;
            letterbox.SetLetterboxToCoverBoxOutside(_cameras.World);
            using BgmPushScope tune = await BeginMedalTuneAsync();

            await PlaceTreasureAsync(control, key);
            await Wait.Seconds(0.2, Home);
            Release(ref _catsHidden);
            await Wait.Seconds(0.6, Home);
            await LoggedAsync("Letterbox", () => letterbox.PlayAsync(key.CatType.FriendMedal_Thanks()));

            await CelebrateRoomAsync(_towerActor[key.CatType]);
            await AwardMedalAsync(key.CatType);
        }
        finally
        {
            bands.ExitUnlessLeft();
        }
    }

    // The home's tune must not be heard between the trove's and this one.
    async Task<BgmPushScope> BeginMedalTuneAsync()
    {
        BgmPlayer.SetBlock();
        try
        {
            await Wait.Seconds(0.3, Home);
            return BgmPlayer.PushScope(BgmKeyUtils.HashBgmKey("FriendMedalAward"), BgmTokenIssuer.Issue(), TuneLingersSeconds);
        }
        finally
        {
            BgmPlayer.UnsetBlock();
        }
    }

    async Task CelebrateRoomAsync(BoxActor box)
    {
        _instantiator.Prewarm(Address.BoxTreasureCompleteFx);
        _instantiator.Prewarm(Address.FriendMedalObtain);
        _catsHidden = _catActorHideFlag.Hide();
        FramingCameraHandler.Play(
            _cameraman, CameraMove.Travel, TravelSeconds, new(X: 0, Size: CameraSize.Across(TowerHalfWidth)));
        await UnframeAsync();

        await LoggedAsync("BoxTreasureCompleteFx", async () =>
        {
            SceneObject effect =
                await _instantiator.ProvideDeactivatedAsync(Address.BoxTreasureCompleteFx, _world.WorldFxRoot, Home);
            effect.SetActive(true);
            await effect.Get<BoxTreasureCompleteFx>()!.PlayAndDestroySelfAsync(box);
        });
    }

    async Task AwardMedalAsync(CatType cat)
    {
        SfxPlayer.Preload(Address.Sfx_FriendMedalEarn);
        SceneObject panel = await _popupStack.OpenAsync(Address.FriendMedalObtain, new(cat));
        try
        {
            DriftBackAsync().Forget();
            FriendMedalObtainPopup popup = panel.Get<FriendMedalObtainPopup>()!;
            await LoggedAsync("FriendMedalObtain", popup.PlayUntilEarnedAsync);

            SceneObject key = _sceneObjects[SceneObjectId.TroveWidgetGuide];
            Task jump = popup.JumpMedalToDestination(key.Node, _canvas.EffectRoot);
            await Wait.Seconds(1, Home);
            using IDisposable keyShown = _hud.Declare(HomeGroups.BottomLeft, MoneyReadouts.None);
            await jump.UntilCut(Home);

            Release(ref _troveDot);
            if (!key.IsAlive()) return;

            SfxPlayer.LoadAndPlay(Address.Sfx_FriendMedalEarn);
            Taptic.Impact(ImpactFeedback.Light);
        }
        finally
        {
            panel.ExitUnlessLeft();
        }
    }

    async Task DriftBackAsync()
    {
        _cameraman.TimeScale = SlowCamera;
        await UnframeAsync();
        _cameraman.TimeScale = 1;
    }

    /// <summary>Lets the camera move for a while.</summary>
    async Task UnframeAsync()
    {
        Release(ref _framed);
        await Wait.Seconds(TravelSeconds, Home);
        if (_holds is not []) _framed ??= _cameraman.UpdateLock.Pause();
    }
}
