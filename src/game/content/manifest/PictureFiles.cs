using Lanternloft.GameRules;
using Lanternloft.Text;

namespace Lanternloft.Content;

// Pictures of which a better version can take the place of the bundled one. A bake step fills a slot, and the game finds it here.

public static class TreasurePhotoFiles
{
    public static ContentFile? Of(TreasureKey treasure) => ContentManifest.Shipped.Find(SlotOf(treasure));

    public static ContentSlot SlotOf(TreasureKey treasure) =>
        new(ContentGroup.Cats, $"TreasurePhoto/{treasure.Flat():D4}", Pack: $"{treasure.CatType.Val():D2}");
}

public static class CatDiaryFiles
{
    public static ContentFile? Of(CatType cat) => ContentManifest.Shipped.Find(SlotOf(cat));

    public static ContentSlot SlotOf(CatType cat) => new(ContentGroup.Cats, $"CatDiary/{cat}", Pack: $"{cat.Val():D2}");
}

public static class PremiumCatPictureFiles
{
    public static ContentFile? Of(CatType cat) => ContentManifest.Shipped.Find(SlotOf(cat));

    public static ContentSlot SlotOf(CatType cat) =>
        new(ContentGroup.PremiumCats, $"PremiumCatPicture/{cat}", Pack: $"{cat.Val():D2}");
}

public static class LangContentFiles
{
    public static ContentFile? ShareBadgeAndroidHd(Lang lang) => ContentManifest.Shipped.Find(AndroidBadgeSlot(lang));

    public static ContentFile? ShareBadgeIosHd(Lang lang) => ContentManifest.Shipped.Find(IosBadgeSlot(lang));

    /// <summary>What is downloaded only while the game is played in that language.</summary>
    public static ContentFile[] Of(Lang lang) =>
        [.. new[] { ShareBadgeAndroidHd(lang), ShareBadgeIosHd(lang) }.OfType<ContentFile>()];

    public static ContentSlot AndroidBadgeSlot(Lang lang) => new(ContentGroup.Languages, $"ShareBadgeAndroidHd/{lang}");

    public static ContentSlot IosBadgeSlot(Lang lang) => new(ContentGroup.Languages, $"ShareBadgeIosHd/{lang}");
}
