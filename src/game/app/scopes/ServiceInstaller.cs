using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.UI;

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

        var canvas = UIRoot.Create();
        scheme.Bind(canvas);
        canvas.Input.Bind(scheme);

        scheme.Bind(new SaveFlag());
    }

    /// <summary>The frame that every screen of a home stands in.</summary>
    public static void BindSessionServices(InstallScheme scheme, DiContainer app)
    {
        app.Resolve<InputLock>().BindChildren(scheme);
        BindSessionFlags(scheme);
        BindSaveServices(scheme);

        scheme.Bind<PencilMode>();
    }

    public static void BindCurrencyServices(InstallScheme scheme)
    {
        scheme.Bind(new PencilUpdateFlag());
    }

    public static void BindNonogramServices(InstallScheme scheme)
    {
        scheme.Bind<NonogramSnapshotStore>();
    }

    static void BindSessionFlags(InstallScheme scheme)
    {
        scheme.Bind(new HomeStore());
    }

    static void BindSaveServices(InstallScheme scheme)
    {
        scheme.Bind<ITransactor, TransactorImpl>();
        scheme.Bind(new TransactionNotifier());
    }
}
