using Lanternloft.Features;

namespace Lanternloft.App;

/// <summary>The treasure trove, and the award of treasures and friend medals.</summary>
static class TreasureInstaller
{
    public static void BindHome(InstallScheme scheme)
    {
        scheme.Bind<TreasureAwardHolds>();
        scheme.Bind<ITreasureAwardLongtake, TreasureAwardLongtake>();
    }

    public static void AddProviders(Instantiator instantiator)
    {
        instantiator.Add<TreasureTroveProvider>(Address.TreasureTrove);
        instantiator.Add<FriendMedalPopupProvider>(Address.FriendMedalPopup);
        instantiator.Add<FriendMedalObtainPopupProvider>(Address.FriendMedalObtain);
    }
}
