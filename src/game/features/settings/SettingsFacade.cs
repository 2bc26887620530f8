using Lanternloft.Awards;
using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>Pays the pencils for a first visit to the community page.</summary>
public sealed class SettingsFacade(
    InputLock inputLock, HomeStore homeStore, Badges badges, ITransactor transactor, MoneyEarnFx earnFx, ScopeCancellation scope)
{
    const float WaitSeconds = 0.2f, MoveDelay = 0.2f;

    /// <param name="target">The pencils fly from here.</param>
    public async Task ClaimCommunityVisitRewardAsync(SceneObject target)
    {
        using Hold locked = inputLock.Lock();
        homeStore.CommunityVisitRewardActive = false;
        badges.Invalidate(BadgeKey.CommunityVisitReward);

        using Hold paused = earnFx.PausePencilUpdate();
        if (!transactor.ExecuteVisitCommunityReward()) return;

        Vector2 from = target.Node.Position.AsVector2();
        await Wait.Seconds(WaitSeconds, scope.Token);
        SfxPlayer.LoadAndPlay(Address.Sfx_PurchaseSuccess);
        earnFx.EarnAsync(GameConfig.VisitCommunityReward, from, MoveDelay).Forget();
    }
}
