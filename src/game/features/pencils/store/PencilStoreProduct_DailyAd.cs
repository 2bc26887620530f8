using Lanternloft.Ads;
using Lanternloft.GameRules;
using Lanternloft.Text;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>The card of the day's first ad. Once that is watched, it counts down to midnight.</summary>
public sealed partial class PencilStoreProduct_DailyAd : Component, IClickableClickHandler, IClickRelayHandler
{
    [TemplateField] SceneObject _playGroup = null!, _completeGroup = null!, _adLoadingButton = null!, _adPlayButton = null!;
    [TemplateField] LText _amount = null!, _timerText = null!;

    [Inject] DailyPencilAd _daily;
    [Inject] Noticer _noticer;

    StandardTime _timerWrittenAt;
    bool _inFlight;

    void IClickableClickHandler.OnClick(Clickable clickable, UIPointerData pointer) => RunAsync().Forget();

    void IClickRelayHandler.OnClick(Clickable clickable) => RunAsync().Forget();

    protected override void OnAwake()
    {
        _amount.SetLiteral(ProductCard.Times(GameConfig.AdReward_Pencil_Daily));
        Refresh();
    }

    protected override void OnLateUpdate() => Refresh();

    void Refresh()
    {
        bool isClaimable = _daily.CanWatch;
        _playGroup.SetActive(isClaimable);
        _completeGroup.SetActive(!isClaimable);
        if (!isClaimable) UpdateTimerText();
        else if (!_inFlight) UpdateLoading(_daily.Ad);
    }

    void UpdateLoading(IAdSlot ad)
    {
        ad.LoadIfNecessary();
        _adLoadingButton.SetActive(ad.CannotPlay());
        _adPlayButton.SetActive(ad.CanPlay());
    }

    void UpdateTimerText()
    {
        if (_timerWrittenAt == Chrono.Now()) return;

        _timerWrittenAt = Chrono.Now();
        _timerText.SetTextVar(GameDate.Today().StartOfTomorrowFrom(_timerWrittenAt));
    }

    async Task RunAsync()
    {
        if (!_daily.CanWatch || _inFlight)
        {
            _noticer.Show(_daily.CanWatch
                ? TK(Lines.Common.Noti_TryLater)
                : TK(Lines.PencilStorePopup.Product_DailyAd_Button_Noti));
            return;
        }

        PencilStoreTelly.ClickPlayDailyAd();
        _inFlight = true;
        try
        {
            PencilStoreTelly.PlayDailyAdResult(await _daily.PlayAsync(Node.Position.AsVector2()));
        }
        finally
        {
            _inFlight = false;
        }
    }
}
