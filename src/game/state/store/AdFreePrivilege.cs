namespace Lanternloft.State;

/// <summary>Whether the player is spared banners and interstitials: for good once bought, or while pencils are infinite.</summary>
[method: InjectConstructor]
public sealed class AdFreePrivilege(FlagList flagList, PencilState pencilState)
{
    public bool CheckCurrent() => flagList.RemovedBannerAndInterstitialAds() || pencilState.IsInfinite();
}
