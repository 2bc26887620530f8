using Lanternloft.GameRules;

namespace Lanternloft.State;

public static class TutorialUtils
{
    /// <summary>Two puzzles have paid for the first piece of furniture, and it has not been bought yet.</summary>
    public static bool ShouldShowInteriorGuide(UserData userData) =>
        userData.MainMissionProgress.IsInProgress(MissionKey.MainFirst)
        && userData.NonogramResult.Normal.IsCompleted(NonogramLevelIndex.Second)
        && !userData.CatRepo[CatType.Normal].InteriorInven.Owns(InteriorIndex.First);
}
