using Lanternloft.HUD;
using Lanternloft.UI;

namespace Lanternloft.Devtools;

/// <summary>Lets a sheet's arrows leaf through prices, to show every face of its price button.</summary>
public sealed class WidgetSheet : Component
{
    const int GoldAtHand = 100;
    static readonly int[] _prices = [0, 45, 1200];

    [TemplateField] NavArrows _arrows = null!;
    [TemplateField] PriceButton _price = null!;

    int _shown = 1;

    protected override void OnAwake() => _arrows.Stepped += Step;

    void Step(int step)
    {
        int price = _prices[_shown += step];
        _arrows.SetSteps(_shown > 0, _shown < _prices.Length - 1);
        _price.SetPrice(price);
        if (price == 0) _price.SetFree();
        else _price.SetAffordable(price <= GoldAtHand);
    }
}
