namespace Lanternloft.Ads;

/// <summary>Loads a network's ads one by one, as they are asked for, and brings its answers to the main thread.</summary>
public sealed class NetworkAdSlot(AdType adType, IAdNetwork network)
    : FullScreenAdSlot(adType, network.Mediation, network.UnitIdOf(adType))
{
    INetworkAd? _ad;

    public override bool IsLoadedAdValid => !IsDisposed && _ad is { CanShow: true };

    protected override bool IsViewControllerPresented => network.IsPresenting;

    protected override void RequestLoad() => network.Load(
        AdType, loaded: ad => MainLoop.NextFrame(() => Keep(ad)), failed: failure => MainLoop.NextFrame(() => FailLoad(failure)));

    protected override void RequestShow(Play play)
    {
        (INetworkAd ad, _ad) = (_ad!, null);
        ad.Show(new Listener(this, play));
    }

    void Keep(INetworkAd ad)
    {
        _ad = ad;
        CompleteLoad();
    }

    sealed class Listener(NetworkAdSlot slot, Play play) : IAdListener
    {
        public void OnOpened() => MainLoop.NextFrame(() => slot.ReportDisplayed(play));

        public void OnRewarded() => MainLoop.NextFrame(() => slot.ReportRewarded(play));

        public void OnClosed() => MainLoop.NextFrame(() => slot.ReportClosed(play));

        public void OnFailed(AdFailure failure) => MainLoop.NextFrame(() => slot.ReportShowFailed(play, failure));
    }
}
