using Lanternloft.Ads;
using Lanternloft.GameRules;
using Lanternloft.Nonogram;
using Lanternloft.State;

namespace Lanternloft.Devtools;

/// <summary>Puts the player where the game turns to an ad.</summary>
public sealed class AdShelf : ISandboxShelf
{
    public IEnumerable<SandboxFlow> Flows =>
    [
        new("NoPencils", RunOutOfPencilsAsync),
        new("NoHints", RunOutOfHintsAsync),
        new("AdPaid", di => StartAsync(di, NonogramPlayCostType.Ads)),
        new("FakeAd", PlayFakeAsync),
    ];

    static Task RunOutOfPencilsAsync(DiContainer di)
    {
        di.Resolve<ITransactor>().ExecuteNonogramUnlockLevel(di.Resolve<PencilState>().Pencil, Chrono.Now());
        return StartAsync(di, NonogramPlayCostType.Money);
    }

    static Task RunOutOfHintsAsync(DiContainer di)
    {
        while (di.Resolve<Wallet>().HintItem > 0) di.Resolve<ITransactor>().ExecuteNonogramUseHintItem();
        return StartAsync(di, NonogramPlayCostType.None);
    }

    static Task StartAsync(DiContainer di, NonogramPlayCostType cost) => di.Resolve<NonogramInception>()
        .StartAsync(PuzzleShelf.Reach(di.Resolve<UserData>(), NonogramMainTrack.Normal, 5), new(NonogramEntry.Home, cost));

    static async Task PlayFakeAsync(DiContainer di)
    {
        var ads = di.Resolve<AdService>();
        ads.Begin(new FakeAdConfig());
        await Wait.Seconds(AdService.StartDelaySec + 0.1, di.Resolve<ScopeCancellation>().Token);
        await di.Resolve<RewardedAdFlow>().LoadAndPlayAsync(ads.Rewarded, "Sandbox_");
        ads.Begin();
    }
}
