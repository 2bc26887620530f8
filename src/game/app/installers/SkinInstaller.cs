using Lanternloft.Features;

namespace Lanternloft.App;

/// <summary>The selectors of the board's and the tower's skins, and their preview.</summary>
static class SkinInstaller
{
    public static void Bind(InstallScheme scheme) => scheme.Bind<SkinModelBuilder>();

    public static void AddProviders(Instantiator instantiator)
    {
        instantiator.AddDeferredArg<SkinSelectorServant_TowerSkin>(Address.TowerSkinSelector);
        instantiator.AddDeferredArg<SkinSelectorServant_NonogramSkin>(Address.NonogramSkinSelector);
        instantiator.Add<SkinPreviewPopupProvider>(Address.SkinPreviewPopup);
    }
}
