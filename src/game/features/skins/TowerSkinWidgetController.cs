using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.State;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Features;

/// <summary>The home's key to the tower's skins. Picking one builds the home anew in it.</summary>
public sealed partial class TowerSkinWidgetController : Component
{
    [TemplateField] SceneObject _container = null!, _notiBadge = null!;
    [TemplateField] Clickable _clickable = null!;

    [Inject] PopupStack _popupStack;
    [Inject] HomeReloader _reloader;
    [Inject] UserData _userData;

    protected override void OnEnable()
    {
        if (_userData.TowerSkinInven.Count >= GameConfig.TowerSkin_Hurdle_Skins
            || _userData.CatRepo.Count >= GameConfig.TowerSkin_Hurdle_Cats) _container.SetActive(true);
    }

    void DI_Constructor(Badges badges)
    {
        badges.Bind(BadgeKey.TowerSkin, _notiBadge);
        _clickable.OnClick += _ => OpenAsync().Forget();
    }

    async Task OpenAsync()
    {
        SkinSelector selector = (await _popupStack.OpenAsync(Address.TowerSkinSelector)).Get<SkinSelector>()!;
        selector.OpenedFromHome = true;
        selector.OnSelect += key => HandleOnSelectSkin((TowerSkinKey)key);
    }

    void HandleOnSelectSkin(TowerSkinKey skin)
    {
        TowerSkinCache.Reserve(skin);
        BgmPlayer.SetDefault(BgmKeys.GetDefaultBgm(skin));
        _reloader.ReloadNow(HomeEntryKind.SkinChange);
    }
}
