using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Tests.State;

public sealed class PuzzleProgressTests
{
    readonly NonogramProgressModel _progress = new();

    [Theory]
    [InlineData(NonogramTrack.Normal, AscensionGrade.None, 20, true)]
    [InlineData(NonogramTrack.Normal, AscensionGrade.None, 21, false)]
    [InlineData(NonogramTrack.Normal, AscensionGrade.G1, 0, false)]
    [InlineData(NonogramTrack.Hard, AscensionGrade.None, 0, false)]
    public void Plain_normal_levels_are_easy_up_to_the_switch(NonogramTrack track, AscensionGrade grade, int index, bool isEasy)
    {
        _progress.TurnOffEasySwitch((NonogramLevelIndex)20);

        Assert.Equal(isEasy, _progress.PreferEasy(new(track, grade, (NonogramLevelIndex)index)));
    }

    [Theory]
    [InlineData(5, AscensionGrade.G2)]
    [InlineData(10, AscensionGrade.G1)]
    [InlineData(30, AscensionGrade.None)]
    public void The_highest_cleared_grade_is_the_highest_lane_past_the_level(int index, AscensionGrade grade)
    {
        (_progress.NormalG1, _progress.NormalG2) = ((NonogramLevelIndex)30, (NonogramLevelIndex)10);

        Assert.Equal(grade, _progress.HighestClearedGrade(NonogramMainTrack.Normal.Level((NonogramLevelIndex)index)));
    }

    [Theory]
    [InlineData(AscensionGrade.G2, 4, true, false)]
    [InlineData(AscensionGrade.G2, 5, false, true)]
    [InlineData(AscensionGrade.G1, 4, false, false)]
    [InlineData(AscensionGrade.None, 0, false, true)]
    public void Each_lane_is_completed_below_its_staged_level(AscensionGrade grade, int index, bool isCompleted, bool isStaged)
    {
        _progress.HardG2 = (NonogramLevelIndex)5;
        var level = new NonogramGradedLv(NonogramTrack.Hard, grade, (NonogramLevelIndex)index);

        Assert.Equal((isCompleted, isStaged), (_progress.IsCompleted(level), _progress.IsStaged(level)));
    }

    [Fact]
    public void A_grade_is_cleared_when_both_its_lanes_are()
    {
        (_progress.NormalG1, _progress.HardG1) = ((NonogramLevelIndex)2352, (NonogramLevelIndex)4255);
        Assert.Equal((false, 196 + 531), (_progress.IsGradeCleared(AscensionGrade.G1), _progress.CountCrownedThemes()));

        _progress[AscensionLane.HardG1]++;
        Assert.True(_progress.IsGradeCleared(AscensionGrade.G1));
        Assert.Equal(2352 + 4256, _progress.CalcAscensionGradeClear(AscensionGrade.G1));
    }

    [Fact]
    public void Only_the_very_first_clear_at_the_first_grade_brings_a_gift()
    {
        Assert.Equal(10, _progress.FreshClearGift(AscensionLane.HardG1).Val);
        Assert.Equal(0, _progress.FreshClearGift(AscensionLane.NormalG2).Val);

        _progress.NormalG1++;
        Assert.Equal(0, _progress.FreshClearGift(AscensionLane.HardG1).Val);
    }

    [Theory]
    [InlineData(0, 0, 0, 0)]
    [InlineData(0, 1, 1, 0)]
    [InlineData(4, 19, 4, 19)]
    [InlineData(4, 23, 5, 3)]
    public void A_promotion_takes_its_cost_and_carries_the_rest_over(int tier, int xp, int tierAfter, int xpAfter)
    {
        var ascension = AscensionState.Newb();
        ascension.DebugSetStanding(new((AscensionTier)tier, (AscensionXp)xp));

        ascension.Promote();

        Assert.Equal((tierAfter, xpAfter), ((int)ascension.Tier, (int)ascension.Xp));
    }

    [Fact]
    public void A_theme_reward_waits_only_once()
    {
        var rewards = new NonogramThemeRewardRegistry();
        var theme = NonogramMainTrackTheme.Hard(NonogramThemeIndex.First);

        Assert.Equal([true, false], [rewards.TrySet(theme), rewards.TrySet(theme)]);
        Assert.Equal([true, false], [rewards.TryUnset(theme), rewards.TryUnset(theme)]);
    }
}
