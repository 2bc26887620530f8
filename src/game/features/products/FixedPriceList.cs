using System.Globalization;
using Lanternloft.GameRules;
using Lanternloft.Text;
using static Lanternloft.GameRules.IAPProductType;

namespace Lanternloft.Features;

/// <summary>Stands in for a store's prices.</summary>
public sealed class FixedPriceList : IIAPPriceProvider
{
    /// <summary>Plays a store that has yet to answer.</summary>
    public bool IsLoading { get; set; }

    public bool IsInitialized() => !IsLoading;

    public bool TryGetLocalizedPrice(IAPProductType product, out decimal localizedPrice)
    {
        localizedPrice = product switch
        {
            Pencil120_Promotion or InfinitePencil or PiggyBank_Half => 0.99m,
            PencilT1 or PiggyBank_Full or WeekendPencilPass_Promotion => 1.99m,
            PencilT2 or WeekendPencilPass => 3.99m,
            RemoveBannerAds => 4.99m,
            PencilT3 => 6.99m,
            PencilT4 => 14.99m,
            PencilT5 => 27.99m,
            _ => 0,
        };
        return IsInitialized() && localizedPrice > 0;
    }

    public StorePrice GetPriceOrNotAvailable(IAPProductType product) =>
        TryGetLocalizedPrice(product, out decimal price) ? new(string.Create(CultureInfo.InvariantCulture, $"${price}"))
        : IsInitialized() && product.IsPremiumCatProduct(out _) ? new(TextResolver.Resolve(TK(Lines.Common.Label_PriceFree)))
        : StorePrice.NotAvailable;
}
