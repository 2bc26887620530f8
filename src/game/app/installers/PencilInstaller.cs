using Lanternloft.Features;

namespace Lanternloft.App;

/// <summary>The ways to more pencils, and the products.</summary>
static class PencilInstaller
{
    public static void Bind(InstallScheme scheme)
    {
        scheme.Bind<IIAPPriceProvider, FixedPriceList>();
        scheme.Bind<DailyPencilAd>();
        scheme.Bind<IAPFlow>();
        scheme.Bind<HomeIAPLongtakeRunner>();
    }

    public static void AddProviders(Instantiator instantiator)
    {
        instantiator.Add<PencilAdPopupProvider>(Address.PencilAdPopup);
        instantiator.Add<NotEnoughRainbowPencilPopupProvider>(Address.NotEnoughRainbowPencilPopup);
    }
}
