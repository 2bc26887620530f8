using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.Services;
using Lanternloft.State;

namespace Lanternloft.Features;

/// <summary>Offers the community's reward, with a dot on the settings key, once the player runs low on pencils.</summary>
public sealed partial class SettingsWidgetController : Component
{
    const int EnoughPencils = 3;

    [TemplateField] SceneObject _notiBadge = null!;

    [Inject] UserData _userData;
    [Inject] HomeStore _homeStore;
    [Inject] Badges _badges;

    protected override void OnStart() => _badges.Bind(BadgeKey.CommunityVisitReward, _notiBadge);

    protected override void OnEnable()
    {
        if (_homeStore.CommunityVisitRewardActive || !LinkOpener.HasCommunity) return;
        if (_userData.FlagList.HasReceivedVisitCommunityReward()) return;
        if (_userData.PencilState.Pencil.Value >= EnoughPencils || _userData.FlagList.NotOpenPencilStore()) return;

        _homeStore.CommunityVisitRewardActive = true;
        _badges.Invalidate(BadgeKey.CommunityVisitReward);
    }
}
