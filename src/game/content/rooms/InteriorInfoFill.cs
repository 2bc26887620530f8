using Lanternloft.HUD;
using Lanternloft.State;
using Lanternloft.Text;

namespace Lanternloft.Content;

/// <summary>Shows the name of a piece of furniture, its price, or both.</summary>
public sealed class InteriorInfoFill : Component
{
    [TemplateField] LText? _name;
    [TemplateField] PriceButton? _priceButton;

    public void FillContent(InteriorInfo info)
    {
        _name?.SetText(info.Key.Name());
        _priceButton?.SetPrice(info.Price);
    }
}
