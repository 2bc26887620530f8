using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Popups;

/// <summary>Opens the preview of a skin, which closes with the panel that the button stands on.</summary>
public sealed partial class SkinPreviewButton : Component, IClickableClickHandler, IClickRelayHandler
{
    [Inject] PopupStack _popupStack;
    SkinPreviewList? _list;
    int _index;

    public SkinKey? Skin => _list?.Skins[_index];

    public SkinPreviewSource? Source => _list?.Source;

    public void Set(SkinPreviewList list, int index)
    {
        (_list, _index) = (list, index);
        SceneObject.SetActive(true);
    }

    public void Set(SkinPreviewSource source, SkinKey skin) => Set(SkinPreviewList.LookOnly(source, skin), 0);

    public void Clear()
    {
        _list = null;
        SceneObject.SetActive(false);
    }

    public void Open()
    {
        SkinPreviewList list = _list ?? throw new InvalidOperationException($"{Name}: tapped before its surface armed it");
        _popupStack.OpenSkinPreviewAsync(list, _index, owner: SceneObject.GetUp<PanelFrame>()?.Panel).Forget();
    }

    void IClickableClickHandler.OnClick(Clickable clickable, UIPointerData pointer) => Open();

    void IClickRelayHandler.OnClick(Clickable clickable) => Open();
}
