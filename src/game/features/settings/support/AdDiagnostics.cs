using Lanternloft.Ads;
using Lanternloft.State;

namespace Lanternloft.Features;

/// <summary>What support is told about the ads.</summary>
// TODO: add the route, the consent, the host check and the banner once they exist.
sealed record AdDiagnostics(
    bool Online, bool AdsRemoved, bool PencilInfinite, AdSlotDiagnostics Interstitial, AdSlotDiagnostics Rewarded)
{
    public static AdDiagnostics Of(UserData user, AdService ads) => new(
        PseudoConnectivity.IsReachable, user.FlagList.IsOn(GameRules.FlagKey.RemovedBannerAndInterstitialAds),
        user.PencilState.IsInfinite(), AdSlotDiagnostics.Of(ads.Interstitial), AdSlotDiagnostics.Of(ads.Rewarded));

    /// <summary>The page takes the least number for "for ever".</summary>
    public static int WholeSeconds(double seconds) => double.IsPositiveInfinity(seconds) ? int.MinValue : (int)seconds;
}

sealed record AdSlotDiagnostics(
    string State, int StateSec, bool Valid = false, bool PreloadStopped = false, string SecondaryState = "",
    string LastFailure = "")
{
    public static AdSlotDiagnostics Of(IAdSlot slot)
    {
        int seconds = AdDiagnostics.WholeSeconds(slot.SecondsInState);
        if (slot.NotConnected) return new("NoConnection", seconds);

        string failure = slot.LastLoadFailure is var (domain, code, message) ? $"{domain}:{code} {message}" : "";
        return new($"{slot.State}", seconds, slot.IsLoadedAdValid, slot.IsPreloadStopped, $"{slot.SecondaryState}", failure);
    }
}
