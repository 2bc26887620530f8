namespace Lanternloft.Ads;

/// <summary>Keeps the banner away from a screen that needs the bottom of the window.</summary>
public sealed partial class BannerAdHideBhv : Component
{
    [InjectOptional] BannerAdsManager? _bannerAds;

    Undo? _hidden;

    protected override void OnEnable() => _hidden = _bannerAds?.ForceHide();

    protected override void OnDisable() => _hidden?.Dispose();
}
