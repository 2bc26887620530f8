using Lanternloft.GameRules;

namespace Lanternloft.State;

public static class TransactorUtils
{
    public static Command CreateCommandForReward(RewardData reward) =>
        reward.IsPencil(out Pencil amount) ? new PencilPlusCommand(amount)
        : reward.IsNonogramSkin(out NonogramSkinKey boardSkin) ? new NonogramSkinAddCommand(boardSkin)
        : reward.IsTowerSkin(out TowerSkinKey towerSkin) ? new TowerSkinAddCommand(towerSkin)
        : throw new ArgumentOutOfRangeException(reward.RewardType.ToString(), "No command pays this kind of reward.");
}
