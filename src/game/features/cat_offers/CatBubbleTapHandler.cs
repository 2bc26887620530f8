using Lanternloft.GameRules;
using Lanternloft.Popups;
using Lanternloft.State;
using Lanternloft.Tower;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>Starts what a cat's bubble offers. It finds the flows only then, since they need the bubbles themselves.</summary>
public sealed class CatBubbleTapHandler(DiContainer di, MissionResultRepo missionResult) : ICatBubbleTapHandler
{
    public bool OnTap(CatType catType, CatBubbleUsage usage)
    {
        switch (usage)
        {
            case CatBubbleUsage.MissionAccept:
                // The player may yet decline, so the bubble goes only with the start of its mission.
                di.Resolve<IMissionRunner>().RunAcceptMissionAsync(NextMission(catType)).Forget();
                return false;
            case CatBubbleUsage.MissionReqm:
                di.Resolve<PopupStack>().OpenMissionInfoAsync(NextMission(catType), MissionInfoSource.World).Forget();
                return true;
            case CatBubbleUsage.CatRelationshipMax:
                di.Resolve<CatFinaleRunner>().RunAsync(catType).Forget();
                return true;
            case CatBubbleUsage.Chore:
                di.Resolve<IChoreRunner>().RunAsync(catType).Forget();
                return true;
            case CatBubbleUsage.GiftShopUnlock:
                // Whoever reserved it is waiting for it to go.
                return true;
            default:
                throw new ArgumentOutOfRangeException(nameof(usage), usage, "Such a bubble takes no taps.");
        }
    }

    MissionKey NextMission(CatType cat) => new(cat, (MissionSubIndex)missionResult.GetMissionCompleteCountForCat(cat));
}
