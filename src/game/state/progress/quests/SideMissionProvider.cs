using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>The premium cats' missions: all of one cat's, then the next cat's.</summary>
public sealed class SideMissionProvider(UserData user) : MissionProvider(user.SideMissionProgress)
{
    public override bool ResolvePendingMissionKey(out MissionKey missionKey)
    {
        foreach (CatType cat in user.CatRepo.Mask.Premiums)
        {
            if (!user.MissionResult.TryGetNextMissionFor(cat, out MissionSubIndex next)) continue;

            missionKey = new(cat, next);
            return true;
        }
        missionKey = default;
        return false;
    }
}
