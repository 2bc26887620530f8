using Lanternloft.Ads;
using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.App;

/// <summary>Starts the home's background work, and tells it when the player leaves, returns, or sets the clock.</summary>
public sealed class HomeServices : IDisposable
{
    readonly AppReturn _return;
    readonly AppFocusHandler _appFocusHandler;
    readonly DateChangeUpdateDaemon _dateChangeUpdateDaemon;

    public HomeServices(DiContainer di, UserData userData, HomeStore homeStore, AdService ads, ScopeCancellation scope)
    {
        _return = di.Instantiate<AppReturn>();
        _appFocusHandler = new AppFocusHandler(di.Resolve<UserState>(), _return);
        _dateChangeUpdateDaemon = di.Resolve<DateChangeUpdateDaemon>();
        _dateChangeUpdateDaemon.Begin();
        RewardedAdsAutoLoader.LoopAsync(ads, userData, homeStore, scope.Token).Forget();

        AppEvents.Focus += OnFocus;
        AppEvents.Quitting += OnQuitting;
        Chrono.Adjusted += OnClockAdjusted;
    }

    public void Dispose()
    {
        AppEvents.Focus -= OnFocus;
        AppEvents.Quitting -= OnQuitting;
        Chrono.Adjusted -= OnClockAdjusted;
    }

    // TODO: start PremiumCatSaleLanding.OnReturn when the handler answers a sale's notification, once sales exist.
    void OnFocus(bool hasFocus)
    {
        _appFocusHandler.OnFocus(hasFocus);
        _dateChangeUpdateDaemon.OnAppFocus(hasFocus);
    }

    void OnQuitting() => _return.Quit(Chrono.Now());

    void OnClockAdjusted() => _dateChangeUpdateDaemon.OnAppFocus(hasFocus: true);
}
