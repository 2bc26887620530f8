using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.UI;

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

        _container.SetActive(
            user.Statistics.GiftGave > 0 || user.TreasureProgressRepo.AnyProgress() || user.Wallet.Gem > Gem.Zero);
        _row.Place();
    }
}
