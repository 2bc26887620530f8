using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Text;

namespace Lanternloft.Features;

/// <summary>A price as the store words it, with the sign of its currency.</summary>
public readonly record struct StorePrice(string Text)
{
    public static StorePrice NotAvailable => new("N/A");

    public static bool IsPriceLabel(LText label) => label.RoleType == TextRoleType.Universal;

    public void ShowOn(LText label)
    {
        if (!IsPriceLabel(label))
            L.E($"A price on a {label.RoleType} label, whose face may lack its sign - label={label.Name}", label);
        label.SetLiteral(Text);
    }
}

public interface IIAPPriceProvider
{
    /// <summary>Whether the prices are known yet.</summary>
    bool IsInitialized();

    bool TryGetLocalizedPrice(IAPProductType product, out decimal localizedPrice);

    StorePrice GetPriceOrNotAvailable(IAPProductType product);
}

public static class IAPPriceProviderExtensions
{
    /// <summary>The product that is offered in place of this one: a player's first weekend pass is cheaper.</summary>
    public static IAPProductType SoldAs(this IIAPPriceProvider prices, IAPProductType product, UserData userData)
    {
        if (product != IAPProductType.WeekendPencilPass || !prices.IsInitialized()) return product;

        IAPProductType pass = userData.WeekendPencilPassProduct();
        return prices.TryGetLocalizedPrice(pass, out _) ? pass : product;
    }

    /// <summary>The price that is shown struck through beside this product's, if there is one.</summary>
    public static StorePrice? OriginalPriceOf(this IIAPPriceProvider prices, IAPProductType product) =>
        product.GetOriginalPriceRef() is { } original ? prices.GetPriceOrNotAvailable(original) : null;
}
