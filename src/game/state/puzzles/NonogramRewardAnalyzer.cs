using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <param name="AdditionalReward">What the win pays now. Nothing is paid unless it is above zero.</param>
/// <param name="OldReward">What the best earlier result had paid.</param>
public readonly record struct NonogramWinResult(Gold AdditionalReward, Gold OldReward);

/// <summary>A level pays its full reward less one gold for each missing star, however many plays that takes.</summary>
public static class NonogramRewardAnalyzer
{
    public static Gold FullReward(NonogramMainTrack track) =>
        track.IsNormal() ? GameConfig.Nonogram_Reward_Normal : GameConfig.Nonogram_Reward_Hard;

    public static NonogramWinResult AnalyzeRewardForStarCount(NonogramMainTrack track, int oldStarCount, int newStarCount)
    {
        Gold paid = oldStarCount == 0 ? Gold.Zero : RewardFor(oldStarCount);
        return new(RewardFor(newStarCount) - paid, paid);

        Gold RewardFor(int stars) => FullReward(track) - new Gold(NonogramThemeResult.MostStars - stars);
    }
}
