using Lanternloft.Features;
using Lanternloft.Tower;

namespace Lanternloft.App;

/// <summary>The carpenter's shop, and the way from its counter into a room.</summary>
public static class InteriorShopInstaller
{
    public static void Bind(InstallScheme scheme)
    {
        scheme.Bind<IInteriorShopStarter, InteriorShopStarter>();
        scheme.Bind<InteriorShopServant>();
        scheme.Bind<InteriorDetailPopupOpener>();
        scheme.Bind<InteriorCourier>();
        scheme.Bind<InteriorPurchaseInitiator>();
        scheme.BindProvider<IInteriorDetailOpener>(di => di.Resolve<InteriorPurchaseInitiator>());
    }
}
