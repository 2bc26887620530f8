using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Ads;

/// <summary>Keeps a rewarded ad ready for a player who is about to run out of pencils or hints.</summary>
public static class RewardedAdsAutoLoader
{
    const float RoundSec = 5, OfflineRoundSec = 1;
    const int EnoughHints = 2;

    static readonly Pencil _fewPencils = new(3);

    public static async Task LoopAsync(AdService ads, UserData userData, HomeStore homeStore, CancellationToken cancellation)
    {
        IAdSlot slot = ads.Rewarded;
        await Wait.While(() => slot.NotConnected, cancellation);
        while (true)
        {
            bool isOffline = slot.IsLoadRequired() && !ads.IsReachable;
            if (!isOffline && IsRunningLow(userData, homeStore)) slot.LoadIfNecessary();
            await Wait.Seconds(isOffline ? OfflineRoundSec : RoundSec, cancellation);
        }
    }

    static bool IsRunningLow(UserData userData, HomeStore homeStore) =>
        userData.PencilState.Pencil <= _fewPencils
        || (userData.Wallet.HintItem < EnoughHints && homeStore.NonogramGameStartCount > 0);
}
