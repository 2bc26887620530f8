using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.App;

/// <summary>The application's scope, and below it the scope of one player's home.</summary>
// TODO: leave this to the boot and the home keeper once there are a title and a tower.
public sealed class GameScopes : IHomeBuilder, IDisposable
{
    SceneContext? _home;

    public GameScopes(IPref prefs, IGameSnapshotIO snapshots)
    {
        var scheme = new InstallScheme(capacity: 64);
        ServiceInstaller.BindAppServices(scheme, prefs, snapshots);
        scheme.BindProvider<IHomeBuilder>(_ => this);
        App = ProjectContext.Initialize(scheme).Container!;
        App.Resolve<PanelFramePool>().Prewarm();
        App.Resolve<Spinner>().Prewarm();
        App.Resolve<Noticer>().Prewarm();
        App.Resolve<ScreenTransition>().Prewarm();
    }

    public DiContainer App { get; }

    public DiContainer Home => _home?.Container ?? throw new InvalidOperationException("No home is open.");

    /// <summary>Scopes that keep nothing on disk.</summary>
    public static GameScopes Transient() => new(new TransientPref(), new GameSnapshotIO.Transient());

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
        return _home = SceneContext.Build(new SceneObject("Home"), parent, scheme);
    }
}
