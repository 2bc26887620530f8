using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Devtools;

/// <summary>The gifts, medals, stickers and tower icons, each fetched the way that its screens do it.</summary>
public sealed class KeepsakeSheet : Component
{
    const float PictureSide = 100;

    [TemplateField] SceneObject _card = null!;
    [TemplateField] Node _grid = null!;

    protected override void OnAwake()
    {
        foreach (GiftInfo gift in Tables.Gift) Add(GiftSpriteCache.Get(gift.Key));
        foreach (CatType cat in CatUtils.All) Add(FriendMedalLoader.Load(cat));
        foreach (CatType cat in CatUtils.PremiumMask)
        {
            AlbumStickers stickers = AlbumStickers.LoadPremiumCatStickers(cat)!;
            Add(stickers.DetailStickers.Root.Get<UIIcon>()!.Sprite);
            Add(stickers.DiaryStickers.Root.Get<UIIcon>()!.Sprite);
        }
        foreach (TowerSkinKey skin in TowerSkinUtils.Ordered) Add(SkinIconHolder.Load(skin));
    }

    void Add(Sprite? sprite)
    {
        var icon = _card.ShownCopy(_grid).GetDown<UIIcon>()!;
        (icon.Sprite, icon.ScaleFactor) = (sprite, PictureSide / sprite?.Bounds.Size.X ?? 0);
    }
}
