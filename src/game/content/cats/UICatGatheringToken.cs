using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Content;

/// <summary>The token that is gathered for a premium cat.</summary>
public sealed class UICatGatheringToken : UITextureImageBase
{
    public void Set(CatType cat) => Texture = B.TexSync(CatAssetLocator.PremiumCat_GatheringTokenIcon(cat));

    protected override void OnPopulateMesh(Texture texture, RectF rect, Color color, MeshBuilder builder) =>
        builder.AddQuad(rect, color, RectF.Unit);
}
