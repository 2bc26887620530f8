using Lanternloft.GameRules;
using Lanternloft.Services;
using Lanternloft.State;

namespace Lanternloft.Features;

static class NonogramGalleryTelly
{
    public static void PopupOpen(UserData user) => FA.Begin("NonogramGallery_PopupOpen")
        .NonogramNormalLevel(user).NonogramHardLevel(user).ThemeCompleteCount(user).ClaimableThemeCount(user).Log();

    public static void EnterInner(NonogramMainTrackTheme theme, NonogramThemeResult result) =>
        FA.Begin("NonogramGallery_EnterInner")
            .TrackTheme(theme).IsUnlocked(result.AnyResult()).IsPerfect(result.IsPerfect()).Log();

    public static void ExitInner() => FA.Log("NonogramGallery_ExitInner");

    public static void ClaimReward(NonogramMainTrackTheme theme) =>
        FA.Begin("NonogramGallery_ClaimReward").TrackTheme(theme).Log();

    public static void Tried(GalleryPlay play) =>
        FA.Begin(play.IsReplay ? "NonogramGallery_ReplayLevelTried" : "NonogramGallery_PlayLevelTried").Level(play.Lv).Log();

    public static void Started(GalleryPlay play) =>
        FA.Begin(play.IsReplay ? "NonogramGallery_ReplayLevelStarted" : "NonogramGallery_PlayLevelStarted").Level(play.Lv).Log();
}
