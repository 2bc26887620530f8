using Lanternloft.Ads;
using Lanternloft.HUD;
using Lanternloft.Popups;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Devtools;

public sealed class DizirGroup_Ad(
    UserPref userPref, IPref prefs, Badges badges, PopupStack popupStack, AdService ad, Spinner spinner)
{
    const string TestDevicesFile = "test/consent-test-devices.txt";
    const int FetchSeconds = 2, LongestDeviceId = 35;
    const float LoadSeconds = 3;

    readonly AdRouteStore _routes = new(prefs);

    [Dizir("Tracking", "Mediation Inspector", CloseDizirPopup = true)]
    public void Tracking_MediationInspector() => ad.ShowMediationInspector();

    [Dizir("Tracking", "Direct Inspector", CloseDizirPopup = true)]
    public void Tracking_DirectInspector() => ad.ShowDirectInspector();

    [Dizir("Route", "Show")]
    public string Route_Show()
    {
        if (!_routes.TryGet(out AdRoute route, out StandardTime stamp)) return "none";

        string origin = stamp == StandardTime.FarFuture ? "forced" : stamp.IsDefault ? "heuristic" : $"server, {stamp}";
        return $"{route} ({origin})";
    }

    [Dizir("Route", "Force Mediated")]
    public string Route_ForceMediated() => Force(AdRoute.Mediated, "Mediated");

    [Dizir("Route", "Force Direct")]
    public string Route_ForceDirect() => Force(AdRoute.Direct, "Direct");

    [Dizir("Route", "Force Direct With Fallback")]
    public string Route_ForceDirectWithFallback() => Force(AdRoute.DirectWithFallback, "Direct with the mediated fallback");

    [Dizir("Route", "Clear")]
    public string Route_Clear()
    {
        _routes.Clear();
        return "Route cleared. Restart to re-resolve.";
    }

    [Dizir("Tracking", "Reset Consent")]
    public string Tracking_ResetConsent()
    {
        ad.ResetConsent();
        return "Consent Reset Done.";
    }

    [Dizir("Tracking", "Update ConsentTestDevices")]
    public async Task<string> Tracking_UpdateConsentTestDevices()
    {
        string? list = ServiceSettings.Current.FileHost is { } host
            ? await Requester.GetTextAsync(host + TestDevicesFile, FetchSeconds)
            : null;
        if (list is null) return "Failed to get test devices.";

        AdPlatform.SetTestDeviceIds(list.Split('\n').Select(line => line[..Math.Min(line.Length, LongestDeviceId)].Trim()));
        return "ConsentTestDevices updated. (Requires restart the app)";
    }

    [Dizir("Popup", "Pencil Ad Popup", CloseDizirPopup = true)]
    public void Popup_PencilAd() => popupStack.OpenPencilAdAsync(canSuggestStore: true).Forget();

    [Dizir("Daily Ad", "Reset")]
    public string PencilStore_ResetDailyAd()
    {
        userPref.LastDailyAdWatchDate.Reset();
        badges.Invalidate(BadgeKey.PencilStore);
        return "Daily Ad Reset Done.";
    }

    [Dizir("Play", "Toggle Banner")]
    public string Ad_ToggleBanner()
    {
        bool isShowing = ad.Banner.IsShowing;
        if (isShowing) ad.Banner.Hide();
        else ad.Banner.Show();
        return isShowing ? "Hide Banner Ad." : "Show Banner Ad.";
    }

    [Dizir("Play", "Interstitial")]
    public Task<string?> Ad_PlayInterstitial() => LoadAndPlayAsync(ad.Interstitial);

    [Dizir("Play", "RewardedVideo")]
    public Task<string?> Ad_PlayRewardedVideo() => LoadAndPlayAsync(ad.Rewarded);

    [Dizir("Check", "Every Network", NoSave = true)]
    public Task<string> AdNetworks() =>
        ad.Interstitial.NotConnected ? throw new DizirRefusal(AdService.StillStarting) : ad.CheckNetworksAsync();

    string Force(AdRoute route, string name)
    {
        _routes.Set(route, StandardTime.FarFuture);
        return $"Forced {name}. Restart to apply.";
    }

    async Task<string?> LoadAndPlayAsync(IAdSlot slot)
    {
        if (slot.CanPlay())
        {
            ad.Player.PlayAsync(slot).Forget();
            return null;
        }

        Task<bool> load = slot.State.IsLoading() ? AwaitLoadAsync() : slot.LoadAsync();
        if (await Task.WhenAny(load, Wait.Seconds(LoadSeconds).AsTask()) != load) return $"Timeout: {slot}";
        if (!await load) return $"Failed to load ad: {slot}";

        // The ad has keys of its own, which the spinner would lock.
        using Hold noSpinner = spinner.Suspend();
        PlayAdResult result = await ad.Player.PlayAsync(slot);
        return $"Play Result: {(result == PlayAdResult.Success ? "Success" : "Failed")}";

        async Task<bool> AwaitLoadAsync()
        {
            await Wait.While(() => slot.State.IsLoading());
            return slot.CanPlay();
        }
    }
}
