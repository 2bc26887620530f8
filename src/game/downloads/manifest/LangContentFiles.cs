using Lanternloft.Text;

namespace Lanternloft.Downloads;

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
