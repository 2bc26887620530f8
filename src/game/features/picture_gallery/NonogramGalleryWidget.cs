using Lanternloft.HUD;
using Lanternloft.Popups;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>The home's key to the gallery. It wears a dot while a theme's reward waits.</summary>
public sealed partial class NonogramGalleryWidget : Component, IClickableClickHandler
{
    [TemplateField] SceneObject _badge = null!;

    [Inject] PopupStack _popupStack;
    [Inject] Badges _badges;

    void IClickableClickHandler.OnClick(Clickable clickable, UIPointerData pointer) =>
        _popupStack.OpenNonogramGalleryAsync(level: null).Forget();

    protected override void OnAwake() => _badges.Bind(BadgeKey.NonogramGallery, _badge);
}
