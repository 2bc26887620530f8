namespace Lanternloft.Ads;

/// <summary>Has ads ready by the time that the screen which carries it offers them.</summary>
public sealed partial class AdLoadOnEnable : Component
{
    [TemplateField] bool _interstitial, _rewardedVideo;

    [Inject] AdService _ads;

    protected override void OnEnable()
    {
        if (_interstitial) _ads.Interstitial.LoadIfNecessary();
        if (_rewardedVideo) _ads.Rewarded.LoadIfNecessary();
    }
}
