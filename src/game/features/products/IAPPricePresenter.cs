using Lanternloft.GameRules;
using Lanternloft.Text;

namespace Lanternloft.Features;

/// <summary>Shows a product's price as soon as the store has told it.</summary>
public sealed partial class IAPPricePresenter : Component
{
    [TemplateField] LText _priceText = null!;
    [TemplateField] SceneObject? _loadedGroup, _loadingGroup;
    [Inject] IIAPPriceProvider _priceProvider;

    IAPProductType _targetProduct;

    /// <summary>Returns at once.</summary>
    public void UpdatePriceAsync(IAPProductType productType)
    {
        if (productType == _targetProduct) return;

        _targetProduct = productType;
        ShowWhenKnownAsync(productType).Forget();
    }

    async Task ShowWhenKnownAsync(IAPProductType product)
    {
        if (!_priceProvider.IsInitialized())
        {
            Refresh(isLoaded: false);
            await Wait.While(() => _targetProduct == product && !_priceProvider.IsInitialized(), Lifetime);
        }
        if (_targetProduct == product) Refresh(isLoaded: true);
    }

    void Refresh(bool isLoaded)
    {
        _loadedGroup?.SetActive(isLoaded);
        _loadingGroup?.SetActive(!isLoaded);
        (isLoaded ? _priceProvider.GetPriceOrNotAvailable(_targetProduct) : StorePrice.NotAvailable).ShowOn(_priceText);
    }
}
