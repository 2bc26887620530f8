using Lanternloft.Devtools;

namespace Lanternloft.App;

/// <summary>What the developer console leaves to the home. All else of it starts only when a tester opens it.</summary>
static class DizirInstaller
{
    public static void BindDizir(InstallScheme scheme) =>
        scheme.Bind<IHomeEntryResume>(new AscensionPlayIntroPutBack.OnHomeEntry());
}
