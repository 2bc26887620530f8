using Lanternloft.UI;

namespace Lanternloft.Ads;

/// <summary>The two slots and the player that the game sees. The start-up puts a network behind them.</summary>
public sealed class AdService : IDisposable
{
    /// <summary>The first second belongs to the game's own start.</summary>
    public const float StartDelaySec = 1;

    readonly ProxyAdSlot _interstitial = new(AdType.Interstitial), _rewarded = new(AdType.RewardedVideo);
    readonly IAdNetwork _network;
    readonly RectNode _root;
    readonly ScopeCancellation _scope;
    AdSlotSet? _slots;
    int _token;

    public AdService(AdTimer adTimer, IAdNetwork network, [Inject(RootIds.Panel)] RectNode root, ScopeCancellation scope)
    {
        (_network, _root, _scope) = (network, root, scope);
        Player = new AdPlayer(adTimer);
        Begin();
    }

    public IAdSlot Interstitial => _interstitial;

    public IAdSlot Rewarded => _rewarded;

    public AdPlayer Player { get; }

    /// <summary>Ask this rather than the device: house ads need no connection.</summary>
    public bool IsReachable => _network.IsReachable;

    /// <summary>Starts up anew. A start-up that is still under way comes to nothing.</summary>
    /// <param name="fakeAds">Makes the slots fake ones, which ask no network.</param>
    public void Begin(FakeAdConfig? fakeAds = null) => InitializeAsync(++_token, fakeAds).Forget();

    public void Dispose()
    {
        _token++;
        _slots?.Dispose();
        _slots = null;
    }

    async Task InitializeAsync(int token, FakeAdConfig? fakeAds)
    {
        // TODO: start the consent update here, beside the wait, and end its session in Dispose, once consent exists.
        await Wait.Seconds(StartDelaySec, _scope.Token);
        if (token != _token) return;

        _slots?.Dispose();
        _slots = fakeAds is null ? BuildSdkSlots() : BuildFakeSlots(fakeAds);
        _interstitial.Connect(_slots.Interstitial);
        _rewarded.Connect(_slots.RewardedVideo);
    }

    // TODO: await consent, attribution and the AdRoute, and build that route's preloading or fallback slots, once they exist.
    // A set that arrives after the token has moved on must be disposed.
    AdSlotSet BuildSdkSlots() => AdSlotSet.Own(adType => new NetworkAdSlot(adType, _network));

    AdSlotSet BuildFakeSlots(FakeAdConfig config) => AdSlotSet.Own(adType => new FakeAdSlot(adType, config, _root, _scope.Token));
}

/// <summary>The real slots of one start-up.</summary>
sealed record AdSlotSet(IAdSlot Interstitial, IAdSlot RewardedVideo) : IDisposable
{
    public static AdSlotSet Own(Func<AdType, IAdSlot> build) => new(build(AdType.Interstitial), build(AdType.RewardedVideo));

    public void Dispose()
    {
        (Interstitial as IDisposable)?.Dispose();
        (RewardedVideo as IDisposable)?.Dispose();
    }
}
