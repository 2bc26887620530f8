namespace Lanternloft.GameRules;

/// <summary>The screens whose bars keep one look, whatever skins are chosen.</summary>
public enum LetterboxScreen : byte
{
    Transition, Album, FinaleLetter, Otherland, LanternWorld, Achievement, MoveIn, GiftShop, GiftReceiverSelector,
    TreasureTrove, NonogramGallery, NonogramGalleryLocked, PencilStore, OrgelSun, OrgelMoon, OrgelGallery,
}
