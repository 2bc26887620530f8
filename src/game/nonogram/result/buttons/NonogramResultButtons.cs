using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Nonogram;

/// <summary>The ways on that a result can offer. Only <see cref="NextLevel"/> is a pair of buttons.</summary>
public enum NonogramResultButtons : byte { TutorialDone, TutorialNextLevel, Gallery, Home, WaitForUpdates, NextLevel }

/// <summary>What of the player's state has a say in a result's buttons.</summary>
/// <param name="OwesIntro01">The home is about to introduce ascension.</param>
/// <param name="GradeCleared">Both tracks are finished in the level's grade.</param>
/// <param name="PencilStoreStop">Pencils have run out for the first time, which the home explains.</param>
public readonly record struct NonogramResultFacts(bool OwesIntro01, bool GradeCleared, bool PencilStoreStop)
{
    public static NonogramResultFacts Read(NonogramGradedLv lv, UserData userData, HomeStore homeStore) => new(
        NonogramLevelHurdle.OwesIntro01(userData, homeStore),
        userData.NonogramProgress.IsGradeCleared(lv.Grade),
        userData.FlagList.NotOpenPencilStore() && userData.PencilState.Pencil < new NonogramMainTrack(lv.Track).UnlockCost());
}
