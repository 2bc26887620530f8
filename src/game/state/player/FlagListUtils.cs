using Lanternloft.GameRules;

namespace Lanternloft.State;

public static class FlagListUtils
{
    extension(FlagList flags)
    {
        public bool RemovedBannerAndInterstitialAds() => flags.IsOn(FlagKey.RemovedBannerAndInterstitialAds);

        public bool HasReceivedDevLetterReward() => flags.IsOn(FlagKey.DevLetterRewardClaimed);
        public bool NotReceivedDevLetterReward() => flags.IsOff(FlagKey.DevLetterRewardClaimed);

        public bool HasOpenPencilStore() => flags.IsOn(FlagKey.PencilStoreOpen);
        public bool NotOpenPencilStore() => flags.IsOff(FlagKey.PencilStoreOpen);
        public void SetPencilStoreOpen() => flags.Set(FlagKey.PencilStoreOpen);

        public bool HasOpenOtherland() => flags.IsOn(FlagKey.OtherlandOpen);
        public bool NotOpenOtherland() => flags.IsOff(FlagKey.OtherlandOpen);
        public void SetOtherlandOpen() => flags.Set(FlagKey.OtherlandOpen);

        public bool HasReceivedVisitCommunityReward() => flags.IsOn(FlagKey.VisitCommunityRewardReceived);
        public bool NotReceivedVisitCommunityReward() => flags.IsOff(FlagKey.VisitCommunityRewardReceived);
    }
}
