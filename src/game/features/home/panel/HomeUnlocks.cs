using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Features;

/// <summary>Which of the home's main buttons a player has earned.</summary>
public static class HomeUnlocks
{
    const NonogramLevelIndex GalleryNormalLevel = (NonogramLevelIndex)11, GalleryHardLevel = (NonogramLevelIndex)7;

    public static bool IsTowerLevelUnlocked(UserData player) =>
        IsAlbumUnlocked(player) || player.CatRepo[CatType.Normal].InteriorInven.Count > 0;

    public static bool IsInteriorShopUnlocked(UserData player) => IsTowerLevelUnlocked(player) || player.Wallet.Gold > Gold.Zero;

    public static bool IsAlbumUnlocked(UserData player) =>
        player.CatRepo.Count > 1 || player.MissionResult.IsCompletedTutorialMission();

    public static bool IsGalleryUnlocked(UserData player) =>
        player.NonogramProgress.NormalLevel > GalleryNormalLevel || player.NonogramResult.Normal.IsCompleted(GalleryNormalLevel)
        || player.NonogramProgress.HardLevel > GalleryHardLevel || player.NonogramResult.Hard.IsCompleted(GalleryHardLevel);

    public static bool IsNonogramUnlocked(UserData player) =>
        IsAlbumUnlocked(player) || player.MainMissionProgress.InProgress || !player.NonogramProgress.NormalLevel.IsFirst();
}
