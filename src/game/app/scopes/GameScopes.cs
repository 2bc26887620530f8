using Lanternloft.Ads;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.App;

/// <summary>The application's scope, and below it the scope of one player's home.</summary>
// TODO: leave this to the boot and the home keeper once there are a title and a tower.
public sealed class GameScopes : IHomeBuilder, IDisposable
{
    const string SaveFileName = "UserData.bin";

    SceneContext? _home;

    // None for a throw-away player, who has no doorstep either.
    FileSaveSlot? _slot;

    public GameScopes(IPref prefs, IGameSnapshotIO snapshots)
    {
        var scheme = new InstallScheme(capacity: 64);
        ServiceInstaller.BindAppServices(scheme, prefs, snapshots);
        scheme.BindProvider<IHomeBuilder>(_ => this);
        App = ProjectContext.Initialize(scheme).Container!;
        MaterialCatalog.Prewarm();
        App.Resolve<PanelFramePool>().Prewarm();
        App.Resolve<Spinner>().Prewarm();
        App.Resolve<Noticer>().Prewarm();
        App.Resolve<ScreenTransition>().Prewarm();
    }

    public DiContainer App { get; }

    public DiContainer Home => _home?.Container ?? throw new InvalidOperationException("No home is open.");

    /// <summary>Scopes that keep nothing on disk.</summary>
    public static GameScopes Transient() => new(new TransientPref(), new GameSnapshotIO.Transient());

    /// <summary>The game itself: the player who is saved in that folder, or a new one, on the doorstep.</summary>
    public static GameScopes Launch(string dataFolder)
    {
        var boards = new GameSnapshotIO.Disk(GameSnapshotPath.GetRoot(dataFolder));
        var slot = FileSaveSlot.At(Path.Combine(dataFolder, SaveFileName));
        bool isNew = !slot.OnDisk;
        // A board is a receipt, and nobody has paid for those that lie about without a save.
        if (isNew) boards.DeleteAll();

        var scopes = new GameScopes(new Pref(), boards) { _slot = slot };
        scopes.OpenHome(slot.LoadOrNewb());
        if (isNew) scopes.App.Resolve<SaveFlag>().Urge();
        return scopes;
    }

    /// <summary>Closes the home before it, if there is one.</summary>
    public DiContainer OpenHome(UserData player) =>
        Build(App, new UserState(player, new UserPref(App.Resolve<IPref>(), player.PlayId))).Container!;

    Task<SceneContext> IHomeBuilder.BuildAndEnterAsync(DiContainer parent, UserState user, HomeEntryKind entry) =>
        Task.FromResult(Build(parent, user));

    public void CloseHome()
    {
        _home?.Dispose();
        if (_home.IsAlive()) _home.SceneObject.Destroy();
        _home = null;
    }

    public void Dispose()
    {
        CloseHome();
        ProjectContext.Purge();
    }

    SceneContext Build(DiContainer parent, UserState user)
    {
        CloseHome();
        var scheme = new InstallScheme(capacity: 256);
        UserDataInstaller.BindUserState(scheme, user);
        HomeInstaller.InstallBindings(scheme, parent);
        if (_slot is not null) scheme.Bind(new SaveKeeper(_slot, user.Data, parent.Resolve<SaveFlag>()));
        _home = SceneContext.Build(new SceneObject("Home"), parent, scheme);
        if (_slot is not null) MoveIn(Home);
        return _home;
    }

    static void MoveIn(DiContainer home)
    {
        DateChangeUpdateDaemon dates = home.Resolve<DateChangeUpdateDaemon>();
        dates.Begin();
        AppEvents.Focus += dates.OnAppFocus;
        home.RegisterDisposable(new Undo(() => AppEvents.Focus -= dates.OnAppFocus));
        RewardedAdsAutoLoader.LoopAsync(
            home.Resolve<AdService>(), home.Resolve<UserData>(), home.Resolve<HomeStore>(),
            home.Resolve<ScopeCancellation>().Token).Forget();
        Doorstep.Open(home);
    }
}
