using Lanternloft.GameRules;

namespace Lanternloft.Content;

/// <summary>What is stuck on a premium cat's two pages of the album.</summary>
public sealed class AlbumStickers : DataAsset
{
    static readonly AlbumStickers?[] _premiumCatStickers = new AlbumStickers?[CatUtils.PremiumMask.Count];

    [TemplateField] public Template DetailStickers { get; private set; } = null!;

    [TemplateField] public Template DiaryStickers { get; private set; } = null!;

    public static AlbumStickers? LoadPremiumCatStickers(CatType catType) =>
        _premiumCatStickers[CatUtils.PremiumMask.IndexOf(catType)] ??=
            B.LoadSync<AlbumStickers>(CatAssetLocator.PremiumCat_AlbumStickers(catType));
}
