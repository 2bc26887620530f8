using Lanternloft.GameRules;
using Lanternloft.Text;

namespace Lanternloft.Features;

/// <summary>The card of a pack of pencils.</summary>
public sealed partial class PencilStoreProduct_Pencil : Component
{
    [TemplateField] IAPProductType _productType = IAPProductType.PencilT1;
    [TemplateField] LText _titleText = null!, _bonusText = null!;
    [TemplateField] SceneObject _bonusBubble = null!;
    [TemplateField] IAPPricePresenter _price = null!;

    void DI_Constructor()
    {
        IAPProductReward reward = _productType.GetReward();
        _titleText.SetTextVar(reward.Pencil.Value);
        _bonusBubble.SetActive(reward.BonusPencil != Pencil.Zero);
        _bonusText.SetTextVar(reward.BonusPencil.Value);
        _price.UpdatePriceAsync(_productType);
    }
}
