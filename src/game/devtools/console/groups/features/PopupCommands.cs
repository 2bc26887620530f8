using Lanternloft.GameRules;
using Lanternloft.Services;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Devtools;

/// <summary>Screens that a player meets only once or seldom.</summary>
public sealed class PopupCommands(UserData userData, PencilMode pencilMode, PopupStack popupStack, InAppRatingManager rating)
{
    const float RatingSeconds = 0.5f;

    [Dizir("Dev Letter", "Open", CloseDizirPopup = true)]
    public void DevLetter_Open() => popupStack.OpenAsync(Address.DevLetter).Forget();

    [Dizir("Wait Update", "Open", CloseDizirPopup = true)]
    public void WaitUpdate_Open() => popupStack.OpenAsync(Address.WaitForUpdatesPopup).Forget();

    /// <summary>Leaves one last level to play. The popup comes after it.</summary>
    [Dizir("Wait Update", "Run")]
    public string WaitUpdate_Run()
    {
        const int Stars = 3;
        NonogramLevelIndex last = NonogramTrackMeta.LastLevelIndex(NonogramMainTrack.Hard);
        pencilMode.StandardTrack = NonogramMainTrack.Hard;
        userData.NonogramResult.Normal.SetAllCompleted(Stars);
        userData.NonogramProgress.NormalLevel = (NonogramLevelIndex)NonogramTrackMeta.TotalLevelCount(NonogramMainTrack.Normal);
        userData.NonogramProgress.HardLevel = last;
        for (var level = NonogramLevelIndex.First; level < last; level++) userData.NonogramResult.Hard.SetCompleted(level, Stars);
        return "Ready to run the WaitForUpdates flow.";
    }

    [Dizir("InAppRating", "Run", CloseDizirPopup = true)]
    public async Task<string> RunInAppRating()
    {
        rating.Prepare();
        double end = Clocks.Now + RatingSeconds;
        await Wait.Until(() => rating.IsPrepared() || Clocks.Now >= end);
        if (!rating.IsPrepared()) return "InAppRating is not prepared yet.";

        rating.PromptAndPurge();
        return "InAppRating started.";
    }
}
