using Lanternloft.Ads;
using Lanternloft.Features;

namespace Lanternloft.App;

/// <summary>When ads play, and what they pay.</summary>
static class AdInstaller
{
    public static void Bind(InstallScheme scheme)
    {
        scheme.Bind<InterstitialAdsManager>();
        scheme.Bind<BannerAdsManager>(disposable: true, tickable: true);
        scheme.Bind<RewardedAdFlow>();
        scheme.Bind<PencilAdFlow>();
    }
}
