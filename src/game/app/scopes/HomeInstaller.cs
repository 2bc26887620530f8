using Lanternloft.Dialogues;
using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.App;

/// <summary>All that belongs to one visit of the home, and to the screens that are opened from it.</summary>
public static class HomeInstaller
{
    public static void InstallBindings(InstallScheme scheme, DiContainer app)
    {
        ServiceInstaller.BindSessionServices(scheme, app);
        ServiceInstaller.BindCurrencyServices(scheme);
        ServiceInstaller.BindAdServices(scheme);
        ServiceInstaller.BindNonogramServices(scheme);
        WorldInstaller.BindHomeServices(scheme);
        ScenarioPlayerInstaller.InstallBindings(scheme, registerCameraCommand: true);

        scheme.Bind(new BubbleDeactivate());
        scheme.Bind(new DisposeSink());
        scheme.Bind(new ScopeCancellation());

        scheme.Bind<DateChangeUpdateDaemon>();
        scheme.Bind<NewCatProgressibleSentinel>();
        scheme.Bind<OtherlandEntranceStageManager>();
        scheme.Bind<OtherlandEntranceNewMark>();
        scheme.Bind<NewSkinMarkSentinel>(disposable: true);
    }
}
