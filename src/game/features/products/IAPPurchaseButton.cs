using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>Beside a product's button, and knows what its price is for.</summary>
public interface IPricedProduct
{
    IAPProductType? Product { get; }
}

/// <summary>On a panel that stays open when something was bought on it.</summary>
public interface IPurchaseHost
{
    void OnPurchased();
}

/// <summary>Makes the <see cref="Clickable"/> beside it the button of the product whose price it shows.</summary>
public sealed partial class IAPPurchaseButton : Component, IClickableClickHandler
{
    [Inject] PurchaseFlow _purchases;

    void IClickableClickHandler.OnClick(Clickable clickable, UIPointerData pointer)
    {
        if (SceneObject.Get<IPricedProduct>()?.Product is { } product) BuyAsync(product).Forget();
    }

    async Task BuyAsync(IAPProductType product)
    {
        if (!await _purchases.BuyAsync(product) || IsDestroyed) return;

        if (SceneObject.GetUp<IPurchaseHost>() is { } host) host.OnPurchased();
        else SceneObject.ExitUnlessLeft();
    }
}
