using Lanternloft.GameRules;

namespace Lanternloft.State;

public static class ReferralRewards
{
    /// <summary>The reward for reaching a number of referees.</summary>
    public static RewardData Get(int refereeCount) => refereeCount switch
    {
        1 => new(GameConfig.Referral_RewardPencil_1),
        2 => new(GameConfig.Referral_RewardPencil_2),
        3 => new(NonogramSkinKey.Space),
        4 => new(GameConfig.Referral_RewardPencil_3),
        5 => new(TowerSkinKey.Space),
        _ => throw new ArgumentOutOfRangeException(nameof(refereeCount), refereeCount, "Only one to five referees are rewarded."),
    };
}
