using Lanternloft.Content;
using Lanternloft.UI;

namespace Lanternloft.Ads;

/// <summary>Stands in for an ad network, with the cats' own advertisements. Nothing leaves the machine.</summary>
// TODO: add preloading, answers on a foreign thread and a switch for each failure once routes and diagnostics need them.
public sealed class HouseAdNetwork(UICanvas ui) : IAdNetwork
{
    const string Domain = "house";

    HouseAdView? _shown;
    int? _turn;

    public AdMediationType Mediation => AdMediationType.Gma;
    public bool IsReachable => true;
    public bool IsPresenting => _shown.IsAlive();

    public string UnitIdOf(AdType adType) => ServiceSettings.Current.AdUnits.GetValueOrDefault($"{adType}", $"{Domain}:{adType}");

    public void Load(AdType adType, Action<INetworkAd> loaded, Action<AdFailure> failed)
    {
        AnswerAsync().Forget();

        async Task AnswerAsync()
        {
            try
            {
                loaded(await LoadNextAsync(adType));
            }
            catch (Exception error)
            {
                failed(new(Domain, 0, error.Message));
            }
        }
    }

    async Task<Ad> LoadNextAsync(AdType adType)
    {
        HouseAdCatalog catalog = await B.Load<HouseAdCatalog>(Address.HouseAdCatalog)
            ?? throw new InvalidDataException("The house ads are missing.");

        // Each launch begins somewhere else in the round.
        _turn = (_turn + 1 ?? Rng.Shared.Int(0, catalog.Ads.Length)) % catalog.Ads.Length;
        HouseAdDef def = catalog.Ads[_turn.Value];
        Task room = def.ShowsRoom ? BoxDefCache.LoadAsync(new(def.Cat)) : Task.CompletedTask;
        await Task.WhenAll(room, CatClipCache.LoadAsync(def.Cat));
        return new Ad(this, catalog.Screen, def, IsRewarded: adType == AdType.RewardedVideo);
    }

    async Task ShowAsync(Ad ad, IAdListener listener)
    {
        try
        {
            // Only a reward can be declined. An interstitial is short, and may be the price of a play.
            _shown = ad.Screen.Instantiate(ui.OverlayRoot(Address.HouseAd)).Get<HouseAdView>()!;
            _shown.Fill(ad.Def, canSkip: ad.IsRewarded);
            listener.OnOpened();
            if (await _shown.PlayAsync() && ad.IsRewarded) listener.OnRewarded();
            await _shown.LeaveAsync();
            listener.OnClosed();
        }
        catch (Exception error)
        {
            listener.OnFailed(new(Domain, 0, error.Message));
            throw;
        }
        finally
        {
            if (_shown.IsAlive()) _shown.SceneObject.Destroy();
        }
    }

    sealed record Ad(HouseAdNetwork Network, Template Screen, HouseAdDef Def, bool IsRewarded) : INetworkAd
    {
        public bool CanShow => true;

        public void Show(IAdListener listener) => Network.ShowAsync(this, listener).Forget();
    }
}
