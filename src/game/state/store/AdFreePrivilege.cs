namespace Lanternloft.State;

/// <summary>Whether banners and interstitials stay away: for good once bought, or while pencils are infinite.</summary>
[method: InjectConstructor]
public sealed class AdFreePrivilege(FlagList flagList, PencilState pencilState)
{
    public bool CheckCurrent() => flagList.RemovedBannerAndInterstitialAds() || pencilState.IsInfinite();
}
