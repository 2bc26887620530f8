namespace Lanternloft.GameRules;

/// <summary>Things that happen to a player once and are remembered.</summary>
[Flags]
public enum FlagKey : byte
{
    None = 0,
    NonogramTutorial = 1,
    RemovedBannerAndInterstitialAds = 2,
    DevLetterRewardClaimed = 4,
    PencilStoreOpen = 8,
    OtherlandOpen = 16,
    VisitCommunityRewardReceived = 32,
}
