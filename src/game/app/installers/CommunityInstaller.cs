using Lanternloft.Features;

namespace Lanternloft.App;

/// <summary>Inviting friends.</summary>
static class CommunityInstaller
{
    public static void Bind(InstallScheme scheme)
    {
        scheme.Bind<IReferralApi>(new ReferralApi(ServiceSettings.Current.ReferralServer, Http.Send));
        scheme.Bind<ReferralCodeStore>();
    }

    public static void AddProviders(Instantiator instantiator)
    {
        instantiator.AddDeferredArg<FriendCodeDisplayDelegate>(Address.InviteMyCodePopup);
        instantiator.AddDeferredArg<FriendCodeInputDelegate>(Address.InviteFriendCodePopup);
    }
}
