using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>Makes the <see cref="Clickable"/> beside it the button of a product. No store is connected, and it says so.</summary>
public sealed partial class IAPPurchaseButton : Component, IClickableClickHandler
{
    [Inject] Noticer? _noticer;

    void IClickableClickHandler.OnClick(Clickable clickable, UIPointerData pointer) =>
        _noticer?.Show(TK(Lines.IAP.IAPNotInitialized));
}
