using Lanternloft.Downloads;
using Lanternloft.GameRules;

namespace Lanternloft.Content;

/// <summary>A treasure's photo: the sharp one where it has been downloaded. Release it when it is no longer shown.</summary>
public struct TreasurePhotoNeeds(TreasureKey key) : INeeds
{
    public Texture? Photo;

    public readonly TreasureKey Key => key;

    public static AssetRef<Texture> Ref(TreasureKey key) =>
        PictureRef.Of(CatAssetLocator.Locate(key), TreasurePhotoFiles.Of(key));

    public void Visit<TVisitor>(ref TVisitor visitor) where TVisitor : struct, INeedVisitor => visitor.Need(ref Photo, Ref(key));
}

/// <summary>The picture in a cat's diary. Release it when the page is turned.</summary>
public struct CatDiaryNeeds(CatType cat) : INeeds
{
    public Texture? Diary;

    public readonly CatType Cat => cat;

    public static Task<CatDiaryNeeds> LoadAsync(CatType cat) => Needs.LoadAsync(new CatDiaryNeeds(cat));

    public void Visit<TVisitor>(ref TVisitor visitor) where TVisitor : struct, INeedVisitor =>
        visitor.Need(ref Diary, PictureRef.Of(CatAssetLocator.CatDiary(cat), CatDiaryFiles.Of(cat)));
}

static class PictureRef
{
    public static AssetRef<Texture> Of(AssetRef<Texture> bundled, ContentFile? sharp) =>
        sharp is { } file ? bundled.Downloaded(file) : bundled;
}
