using Lanternloft.GameRules;
using Lanternloft.Popups;
using Lanternloft.Text;

namespace Lanternloft.Features;

/// <summary>What an offer holds: its picture and words are the template's, its pencils and its skin the catalogue's.</summary>
public sealed class ProductCard : Component
{
    [TemplateField] SkinPreviewButton _preview = null!;
    [TemplateField] LText _amount = null!;

    public static string Times(Pencil amount) => $"X{amount.Value}";

    public void Fill(IAPProductType product, SkinPreviewSource source)
    {
        _amount.SetLiteral(Times(product.GetReward().Pencil));
        if (product.BundledSkin(out SkinKey skin)) _preview.Set(source, skin);
        else _preview.Clear();
    }
}
