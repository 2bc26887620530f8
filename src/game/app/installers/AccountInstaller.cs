using Lanternloft.GameRules;
using Lanternloft.Services;

namespace Lanternloft.App;

/// <summary>Who plays, and where their save is kept.</summary>
static class AccountInstaller
{
    public static void Bind(InstallScheme scheme, IdentityStore identity)
    {
        scheme.Bind(new SaveFlag());
        scheme.Bind(identity);
        scheme.Bind(identity.Save);
        // TODO: bind CloudSync over identity.Save.LoadOrNewb(), with its api and account services, once they exist.
    }
}
