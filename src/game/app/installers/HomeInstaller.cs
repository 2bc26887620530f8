using Lanternloft.Dialogues;
using Lanternloft.State;

namespace Lanternloft.App;

/// <summary>
/// All that belongs to one visit of the home, and to the screens that are opened from it. A feature has a small installer of
/// its own in this folder, and one line here. Order counts for what is ticked, and backwards for what is disposed.
/// </summary>
public static class HomeInstaller
{
    /// <summary>What needs no tower, so that a bare home has it too.</summary>
    public static void Bind(InstallScheme scheme, DiContainer app, UserState user)
    {
        SessionInstaller.Bind(scheme, app);
        scheme.BindProvider(CreateInstantiator);
        CurrencyInstaller.Bind(scheme);
        AdInstaller.Bind(scheme);
        NonogramInstaller.Bind(scheme);
        WorldInstaller.BindHomeServices(scheme);
        ScenarioPlayerInstaller.InstallBindings(scheme, registerCameraCommand: true);
        ProgressInstaller.Bind(scheme);

        // Last, so that they end before the other instances.
        scheme.Bind(new DisposeSink());
        scheme.Bind(new ScopeCancellation());
    }

    // Features that build their templates in their own way.
    static Instantiator CreateInstantiator(DiContainer di)
    {
        var instantiator = new Instantiator(di);
        NonogramInstaller.AddProviders(instantiator);
        return instantiator;
    }
}
