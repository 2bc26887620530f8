using Lanternloft.Ads;
using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.Nonogram;
using Lanternloft.State;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.App;

/// <summary>The services that need no tower. Order counts: a scope disposes them from the last to the first.</summary>
public static class ServiceInstaller
{
    /// <summary>What outlives any one home.</summary>
    // TODO: take both from the launch environment once the boot exists.
    public static void BindAppServices(InstallScheme scheme, IPref prefs, IGameSnapshotIO snapshots)
    {
        scheme.Bind(prefs);
        scheme.Bind(new GamePref(prefs));
        scheme.Bind(snapshots);
        scheme.Bind(new DisposeSink());
        scheme.Bind(new ScopeCancellation());

        UICanvas.Raise().Bind(scheme);
        scheme.Bind(new InterruptionBarrier());
        scheme.Bind<Spinner>(disposable: true);
        scheme.Bind<Noticer>(disposable: true);
        scheme.Bind<PanelFramePool>(disposable: true);

        scheme.Bind(new AdTimer());
        scheme.Bind<IAdNetwork, HouseAdNetwork>();
        scheme.Bind<AdService>(disposable: true);
        scheme.Bind<AdEventHandler>(disposable: true);

        scheme.Bind(new SaveFlag());
        WorldInstaller.BindAppServices(scheme);
    }

    /// <summary>The frame that every screen of a home stands in.</summary>
    public static void BindSessionServices(InstallScheme scheme, DiContainer app)
    {
        app.Resolve<InputLock>().BindChildren(scheme);
        scheme.Bind(new InterruptionBarrier(app.Resolve<InterruptionBarrier>()));
        BindSessionFlags(scheme);
        BindSaveServices(scheme);
        BindPanelServices(scheme);

        scheme.Bind<PencilMode>();
        BindHudServices(scheme);
    }

    public static void BindCurrencyServices(InstallScheme scheme)
    {
        scheme.Bind(new PencilUpdateFlag());
        scheme.Bind<DisplayValues>();
        scheme.Bind<PencilUpdateDaemon>(disposable: true);
        scheme.Bind<MoneyFlow>();
        scheme.Bind<EarnFx>(disposable: true);
        scheme.Bind<MoneyEarnFx>();
        scheme.Bind<MoneyGainFxPlayer>();
        scheme.Bind<AwardPlayer>();
    }

    public static void BindAdServices(InstallScheme scheme)
    {
        scheme.Bind<InterstitialAdsManager>();
        scheme.Bind<RewardedAdFlow>();
        scheme.Bind<PencilAdFlow>();
    }

    public static void BindNonogramServices(InstallScheme scheme)
    {
        scheme.Bind<NonogramSnapshotStore>();
        scheme.Bind<NonogramResultPanelPool>();
        scheme.Bind<NonogramResultFx>();
        scheme.Bind(new NonogramSessionPlayTimeStore());
        scheme.Bind<INonogramModes, NonogramModes>();
        scheme.Bind<IQuestProgressibleResolver, QuestProgressibleResolver>();
        scheme.Bind<NextPencilOffer>();
        scheme.Bind<NonogramTollgate>();
        scheme.Bind<NonogramInception>();
        scheme.Bind<NonogramPlayRecord>();
        scheme.Bind<NonogramTerminal>(disposable: true);
        scheme.Bind<IMainTrackPlay, NonogramMainTrackFlow>();
        scheme.Bind<NonogramHinter>();
        scheme.Bind<ShinyCells>();
        scheme.Bind<ShinyCellRewards>();
        scheme.Bind<NonogramSkinStage>(disposable: true);
    }

    static void BindSessionFlags(InstallScheme scheme)
    {
        scheme.Bind(new HomeStore());
        scheme.Bind(new GameEventBus());
        scheme.Bind(new WorldTapMask());
        scheme.Bind(new PauseLock());
        scheme.Bind(new QuitPopupLock());
        scheme.Bind(new SceneObjectReg());
    }

    static void BindPanelServices(InstallScheme scheme)
    {
        scheme.BindProvider(CreateInstantiator);
        scheme.Bind<ActivityManager>(disposable: true);
        scheme.Bind<PopupStack>(disposable: true);
        scheme.Bind<PopupPoolFactory>(disposable: true);
        scheme.Bind<ModalOpener>();
        scheme.BindProvider(di => di.Instantiate<QuitPopupDaemon>().Start(), disposable: true);
    }

    // A feature that builds its templates in its own way adds its providers here.
    static Instantiator CreateInstantiator(DiContainer di)
    {
        var instantiator = new Instantiator(di);
        instantiator.Add<NonogramActivityProvider>(Address.NonogramActivity);
        instantiator.AddDeferredArgProvider<NonogramServantProvider>(Address.NonogramActivity);
        return instantiator;
    }

    static void BindHudServices(InstallScheme scheme)
    {
        scheme.Bind<Hud>(disposable: true);
        scheme.Bind<MoneyBar>(disposable: true, tickable: true);
        scheme.Bind<LongtakeFlag>(disposable: true);

        // TODO: register the rules of the home's badges here once their catalogue exists.
        scheme.BindProvider(di => new Badges(di.Resolve<ITransactor>()));
        scheme.Bind<NotiBadgeMgr>();
    }

    static void BindSaveServices(InstallScheme scheme)
    {
        scheme.Bind<ITransactor, TransactorImpl>();
        scheme.Bind(new TransactionNotifier());
    }
}
