using Lanternloft.Devtools;

namespace Lanternloft.App;

/// <summary>What the developer console leaves in every home. On a player's device it finds nothing to do.</summary>
public static class DizirInstaller
{
    public static void BindDizir(InstallScheme scheme) =>
        scheme.Bind<IHomeEntryResume>(new AscensionPlayIntroPutBack.OnHomeEntry());
}
