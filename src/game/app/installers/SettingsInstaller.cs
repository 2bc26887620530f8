using Lanternloft.Features;

namespace Lanternloft.App;

static class SettingsInstaller
{
    public static void Bind(InstallScheme scheme) => scheme.Bind<SettingsFacade>();

    public static void AddProviders(Instantiator instantiator)
    {
        instantiator.AddDeferredArg<DataExportDelegate>(Address.DataExportPopup);
        instantiator.AddDeferredArg<DataImportDelegate>(Address.DataImportPopup);
    }
}
