using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.State;

namespace Lanternloft.Features;

/// <summary>The trove's key on the home, which is there for a player who has had to do with gems.</summary>
public sealed partial class TreasureTroveWidgetController : Component
{
    [TemplateField] SceneObject _container = null!, _badge = null!;
    [TemplateField] HomeBottomRow _row = null!;

    // In the gallery there is no player.
    [Inject] UserData? _userData;
    [Inject] Badges? _badges;

    protected override void OnAwake() => _badges?.Bind(BadgeKey.TreasureTrove, _badge);

    protected override void OnEnable()
    {
        if (_userData is not { } user) return;

        // Gems do not come from gifts alone, so a player who has given none may have spent the last on a treasure.
        _container.SetActive(user.Statistics.GiftGave > 0 || user.Wallet.Gem > Gem.Zero
            || user.TreasureProgressRepo.AnyProgress() || user.CatRepo.SumTreasureCount() > 0);
        _row.Place();
    }
}
