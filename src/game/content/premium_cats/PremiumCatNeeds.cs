using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Content;

/// <summary>What a premium cat's popups need before they open.</summary>
public struct PremiumCatNeeds(CatType cat, bool namesPicture, bool namesEventContent) : INeeds
{
    public PremiumCatEventAssetCatalog? Catalog;
    public SwfClip? Clip;
    public Texture? Picture;

    /// <summary>The tree with the ornaments of its five tasks.</summary>
    public Template? EventContent;

    public readonly CatType Cat => cat;

    public static PremiumCatNeeds Product(CatType cat) => new(cat, namesPicture: true, namesEventContent: false);
    public static PremiumCatNeeds Gathering(CatType cat) => Product(cat);
    public static PremiumCatNeeds Event(CatType cat) => new(cat, namesPicture: false, namesEventContent: true);
    public static PremiumCatNeeds Reward(CatType cat) => new(cat, namesPicture: false, namesEventContent: false);

    public static AssetRef<Texture> PictureRef(CatType cat) =>
        Content.PictureRef.Of(CatAssetLocator.PremiumCat_ProductPicture(cat), PremiumCatPictureFiles.Of(cat));

    public void Visit<TVisitor>(ref TVisitor visitor) where TVisitor : struct, INeedVisitor
    {
        visitor.Need(ref Catalog, CatAssetLocator.PremiumCat_AssetCatalog(cat));
        visitor.Need(ref Clip, CatClipCache.Locate(cat));
        if (namesPicture) visitor.Need(ref Picture, PictureRef(cat));
        if (namesEventContent) visitor.Need(ref EventContent, CatAssetLocator.PremiumCat_EventContent(cat));
    }
}
