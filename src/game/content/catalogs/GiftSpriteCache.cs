using Lanternloft.GameRules;

namespace Lanternloft.Content;

public static class GiftSpriteCache
{
    static readonly Dictionary<GiftKey, Sprite?> _sprites = [];

    public static AssetLocation Locate(GiftKey giftKey) => AssetIndexUtils.Locate(AssetBundleMajor.Gift, minor: 0, (int)giftKey);

    public static Sprite? Get(GiftKey giftKey) =>
        _sprites.TryGetValue(giftKey, out Sprite? sprite) ? sprite : _sprites[giftKey] = B.SpriteSync(Locate(giftKey));
}
