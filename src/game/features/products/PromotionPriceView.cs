using Lanternloft.Text;

namespace Lanternloft.Features;

/// <summary>A price in the middle, and the one that it replaces struck through at its left.</summary>
public sealed class PromotionPriceView : Component
{
    const float Gap = 24.5f;

    [TemplateField] LText _priceDiscounted = null!, _priceOriginal = null!;
    [TemplateField] float _maxWidth = 840;

    public void SetPrice(StorePrice discountedPrice, StorePrice? originalPrice)
    {
        float width = Show(discountedPrice, _priceDiscounted);
        _priceOriginal.SetGOActive(originalPrice is not null);
        if (originalPrice is { } original)
        {
            _priceOriginal.Rect!.AnchoredPosition = _priceOriginal.Rect.AnchoredPosition with { X = -Gap - width / 2 };
            width += 2 * (Show(original, _priceOriginal) + Gap);
        }
        Node.SetScaleXY(width < _maxWidth ? 1 : _maxWidth / width);
    }

    static float Show(StorePrice price, LText label)
    {
        price.ShowOn(label);
        float width = label.preferredWidth;
        label.Rect!.SetSize(Axis.X.Idx(), width);
        return width;
    }
}
