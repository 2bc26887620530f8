using Lanternloft.Features;

namespace Lanternloft.App;

/// <summary>The music box.</summary>
static class OrgelInstaller
{
    public static void Bind(InstallScheme scheme)
    {
        scheme.Bind<OrgelServant>();
        scheme.Bind<OrgelWeeks>();
        scheme.Bind<OrgelRewards>();
        scheme.Bind<OrgelCarpenterSpeech>();
    }

    public static void AddProviders(Instantiator instantiator) => instantiator.Add<OrgelActivityProvider>(Address.OrgelActivity);
}
