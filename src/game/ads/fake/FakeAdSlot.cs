using Lanternloft.Text;
using Lanternloft.UI;
using Lanternloft.Views;

namespace Lanternloft.Ads;

/// <summary>A slot for development, whose made-up network behaves as well or as badly as it is told to.</summary>
public sealed class FakeAdSlot(AdType adType, FakeAdConfig config, RectNode root, CancellationToken ct)
    : FullScreenAdSlot(adType, AdMediationType.Fake, $"fake:{adType}")
{
    const string Domain = "fake";
    const int NoFillCode = 3;
    const float OverlayLingerSec = 0.1f;

    bool _valid;

    public override bool IsLoadedAdValid => _valid;

    protected override float SilentPlayWindowSec =>
        config.Ending == FakeAdEnding.Silent ? config.SilentPlayWindowSec : float.PositiveInfinity;

    protected override bool IsAppFocused => true;
    protected override bool CanReleaseSilentPlay => false;

    bool IsRewarded => AdType == AdType.RewardedVideo;

    protected override void RequestLoad()
    {
        _valid = false;
        SimulateLoadAsync().Forget();
    }

    protected override void RequestShow(Play play)
    {
        _valid = false;
        Template? overlay = config.Overlay ? B.TemplateSync(Address.FakeAdPlayer) : null;
        bool fails = config.Ending == FakeAdEnding.ShowFailed || (config.Overlay && overlay is null);
        if (fails) ReportShowFailed(play, new(Domain, 0, "Show failed"));
        else if (config.Ending == FakeAdEnding.Silent) KeepSilentAsync(play).Forget();
        else ShowAsync(play, config.Ending, overlay).Forget();
    }

    static bool Draw(int percent) => Rng.Shared.Int(0, 100) < percent;

    async Task SimulateLoadAsync()
    {
        await Wait.Seconds(Rng.Shared.Float(config.LoadTimeMin, config.LoadTimeMax), ct);
        if (Draw(config.LoadSuccessProp))
        {
            _valid = Draw(config.LoadValidProp);
            CompleteLoad();
        }
        else
        {
            FailLoad(new(Domain, NoFillCode, "No fill"));
        }
    }

    async Task KeepSilentAsync(Play play)
    {
        (TaskCompletionSource? answer, config.SilentAnswer) = (config.SilentAnswer, null);
        if (answer is null) await Wait.RealSeconds(config.PlayDurationSec, ct);
        else await Wait.Until(() => answer.Task.IsCompleted, ct);

        if (IsRewarded) ReportRewarded(play);
        else ReportDisplayed(play);
        ReportClosed(play);
    }

    async Task ShowAsync(Play play, FakeAdEnding ending, Template? overlay)
    {
        if (!IsRewarded) ReportDisplayed(play);

        if (overlay is null) await Wait.Seconds(config.PlayDurationSec, ct);
        else if (await RunOverlayAsync(overlay, config.PlayDurationSec)) ending = FakeAdEnding.Cancelled;

        switch (ending)
        {
            case FakeAdEnding.Lost:
                if (IsRewarded) ReportRewarded(play);
                break;
            case FakeAdEnding.Earned when IsRewarded:
                ReportRewarded(play);
                await Wait.Seconds(config.CallbackGapSec, ct);
                ReportClosed(play);
                break;
            case FakeAdEnding.EarnedLate when IsRewarded:
                ReportClosed(play);
                await Wait.Seconds(config.CallbackGapSec, ct);
                ReportRewarded(play);
                break;
            default:
                ReportClosed(play);
                break;
        }
    }

    /// <returns>Whether it was skipped.</returns>
    async Task<bool> RunOverlayAsync(Template template, float seconds)
    {
        SceneObject overlay = template.Instantiate(root);
        using var shown = new Undo(() => overlay.Destroy());
        var slots = overlay.Slots<FakeAdPlayerSlots>();
        OverlayExitKey skip = slots.Skip.SceneObject.Get<OverlayExitKey>()!;

        int first = (int)MathF.Ceiling(seconds);
        Tweens.FromToInt(slots.Timer, static (timer, left) => ((LText)timer).SetTextVar(left), first, 0, seconds)
            .SetEase(Ease.Linear);
        double end = Clocks.Now + seconds + OverlayLingerSec;
        await Wait.Until(() => skip.WasPressed || Clocks.Now >= end, ct);
        return skip.WasPressed;
    }
}
