using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.World;

namespace Lanternloft.App;

static class HomePanelInstaller
{
    public static void Bind(InstallScheme scheme)
    {
        scheme.BindProvider(
            di => BadgeCatalog.Build(
                di.Resolve<ITransactor>(), di.Resolve<UserState>(), di.Resolve<HomeStore>(), di.Resolve<PremiumCatEventProvider>()));
        scheme.Bind<HomeSettling>();
        scheme.Bind<PremiumCatSaleLanding>();
        scheme.Bind<IMissionFlagEarnFlow, MissionFlagEarnFlow>();
    }

    public static void BindDaemons(InstallScheme scheme) => scheme.Bind<HomeWidgetIdleDaemon>(disposable: true, tickable: true);
}
