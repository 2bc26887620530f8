using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Ads;

/// <summary>
/// The one way to have an ad watched for a reward. When it answers true no transaction is open, so book the reward at once.
/// A player who gets no ad is told so, and the end of the home cancels.
/// </summary>
public sealed class RewardedAdFlow(
    AdService ads, Spinner spinner, Noticer noticer, ITransactor transactor, ScopeCancellation scope)
{
    const float LoadTimeoutSec = 5;

    /// <param name="eventPrefix">Names the feature for the analytics.</param>
    public async Task<bool> LoadAndPlayAsync(IAdSlot slot, string eventPrefix) =>
        await LoadAsync(slot, eventPrefix) && await RunAsync(slot, eventPrefix);

    /// <summary>Waits a few seconds under the spinner for an ad to be ready.</summary>
    public async Task<bool> LoadAsync(IAdSlot slot, string eventPrefix)
    {
        bool isReady = await ads.Player.EnsurePlayableAsync(slot, LoadTimeoutSec, eventPrefix).WithSpinner(spinner);
        scope.Token.ThrowIfCancellationRequested();
        if (!isReady) noticer.Show(TK(Lines.Common.Noti_TryLater));
        return isReady;
    }

    /// <summary>For an ad that is known to be ready.</summary>
    // TODO: log the prefix with "Begin", "Failed" (and try-later NotReady) and "End" (with "Result") once the analytics exist.
    public async Task<bool> RunAsync(IAdSlot slot, string eventPrefix)
    {
        if (slot.CannotPlay())
        {
            noticer.Show(TK(Lines.Common.Error_AdNotLoadedYet));
            return false;
        }

        PlayAdResult result = await ads.Player.PlayAsync(slot);
        if (result == PlayAdResult.Success) await Wait.While(() => transactor.IsRunning, scope.Token);
        scope.Token.ThrowIfCancellationRequested();

        if (result == PlayAdResult.Failed) noticer.Show(TK(Lines.Common.Noti_TryLater));
        return result == PlayAdResult.Success;
    }
}
