using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.Text;

namespace Lanternloft.Features;

/// <summary>One of the five stars that friends light.</summary>
public sealed class ConstellationStar : Component
{
    [TemplateField] SceneObject _filled = null!, _empty = null!;

    /// <summary>Shows on an empty star what it would bring.</summary>
    [TemplateField] public InviteRewardView Promise { get; private set; } = null!;

    public void SetFilled(bool isFilled)
    {
        _filled.SetActive(isFilled);
        _empty.SetActive(!isFilled);
    }
}

/// <summary>Pencils with their number, or a look.</summary>
public sealed class InviteRewardView : Component
{
    [TemplateField] SceneObject _pencils = null!;
    [TemplateField] LText _quantity = null!;
    [TemplateField] SkinIconGraphic _skin = null!;

    public void Show(RewardData reward)
    {
        _pencils.SetActive(reward.IsPencil());
        _skin.SceneObject.SetActive(!reward.IsPencil());
        if (reward.IsPencil(out Pencil amount)) _quantity.SetLiteral(ProductCard.Times(amount));
        else if (reward.IsSkin(out SkinKey skin)) _skin.Set(skin);
    }
}
