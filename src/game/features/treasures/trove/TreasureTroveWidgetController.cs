using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.State;

namespace Lanternloft.Features;

/// <summary>The trove's key on the home, which is there for a player who has had to do with gems.</summary>
public sealed partial class TreasureTroveWidgetController : Component
{
    [TemplateField] SceneObject _container = null!, _badge = null!;
    [TemplateField] HomeBottomRow _row = null!;

    [Inject] UserData _userData;
    [Inject] Badges _badges;

    protected override void OnAwake() => _badges.Bind(BadgeKey.TreasureTrove, _badge);

    protected override void OnEnable()
    {
        // Gems do not come from gifts alone, so a player who has given none may have spent the last on a treasure.
        _container.SetActive(_userData.Statistics.GiftGave > 0 || _userData.Wallet.Gem > Gem.Zero
            || _userData.TreasureProgressRepo.AnyProgress() || _userData.CatRepo.SumTreasureCount() > 0);
        _row.Place();
    }
}
