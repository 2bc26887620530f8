namespace Lanternloft.Nonogram;

/// <summary>Where a play leads when it is left. The analytics report these numbers.</summary>
public enum NonogramGameExitMode : byte
{
    Game_PlayNextLevel = 0,
    Game_Replay = 1,

    /// <summary>The same level on a blank board.</summary>
    Game_Restart = 2,

    Home_LevelLeave = 3,
    Home_LevelComplete = 4,
    Home_InteriorShop = 6,
    Home_NewCat = 7,
    Home_GalleryInner = 8,
    Home_WaitForUpdates = 9,
    Home_PremiumCatGathering = 10,

    /// <summary>The last quarter is done, and the venue's level is played whole.</summary>
    Game_VenueWhole = 11,
}
