using Lanternloft.GameRules;

namespace Lanternloft.Content;

public static class FriendMedalLoader
{
    public static Sprite? Load(CatType catType) => B.SpriteSync(CatAssetLocator.FriendMedal(catType));

    public static Task<Sprite?> LoadAsync(CatType catType) => B.Sprite(CatAssetLocator.FriendMedal(catType)).ToTask();
}
