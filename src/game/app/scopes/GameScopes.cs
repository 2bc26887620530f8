using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.App;

/// <summary>The application's scope, and below it the scope of one player's home.</summary>
// TODO: leave this to the boot and the home keeper once there are a title and a tower.
public sealed class GameScopes : IDisposable
{
    SceneContext? _home;

    public GameScopes(IPref prefs, IGameSnapshotIO snapshots)
    {
        var scheme = new InstallScheme(capacity: 64);
        ServiceInstaller.BindAppServices(scheme, prefs, snapshots);
        App = ProjectContext.Initialize(scheme).Container!;
        App.Resolve<PanelFramePool>().Prewarm();
        App.Resolve<Spinner>().Prewarm();
        App.Resolve<Noticer>().Prewarm();
    }

    public DiContainer App { get; }

    public DiContainer Home => _home?.Container ?? throw new InvalidOperationException("No home is open.");

    /// <summary>Scopes that keep nothing on disk.</summary>
    public static GameScopes Transient() => new(new TransientPref(), new GameSnapshotIO.Transient());

    /// <summary>Closes the home before it, if there is one.</summary>
    public DiContainer OpenHome(UserData player)
    {
        CloseHome();
        var scheme = new InstallScheme(capacity: 256);
        UserDataInstaller.BindUserState(scheme, new UserState(player, new UserPref(App.Resolve<IPref>(), player.PlayId)));
        HomeInstaller.InstallBindings(scheme, App);
        _home = SceneContext.Build(new SceneObject("Home"), App, scheme);
        return Home;
    }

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
}
