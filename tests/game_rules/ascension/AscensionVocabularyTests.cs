using Lanternloft.GameRules;

namespace Lanternloft.Tests.GameRules;

public class AscensionVocabularyTests
{
    [Theory]
    [InlineData(1, 1, 10)]
    [InlineData(2, 6, 15)]
    [InlineData(3, 16, 30)]
    [InlineData(11, 276, 150)]
    [InlineData(12, 326, 150)]
    public void A_tier_is_reached_with_its_last_point_and_pays_for_the_climb(ushort number, uint totalXp, int reward)
    {
        var tier = (AscensionTier)number;

        Assert.Equal((totalXp, reward), (tier.CalcTotalXp(), tier.PromotionReward().Val));
        Assert.Equal(new(tier, AscensionXp.Zero), AscensionStanding.FromTotalXp(totalXp));
        Assert.Equal(tier - 1, AscensionStanding.FromTotalXp(totalXp - 1).Tier);
    }

    [Theory]
    [InlineData(AscensionLane.NormalG1, 90, 60, 5)]
    [InlineData(AscensionLane.NormalG3, 80, 60, 3)]
    [InlineData(AscensionLane.HardG1, 240, 120, 5)]
    [InlineData(AscensionLane.HardG2, 225, 120, 4)]
    public void A_lane_sets_the_time_and_the_hearts(AscensionLane lane, int limit, int extension, int hearts)
    {
        Assert.Equal(
            (limit, extension, hearts), (lane.GetTimeLimit().Val, lane.ContinueTimeExtension().Val, lane.Grade().MaxHearts()));
        Assert.Equal(lane, lane.Grade().ToLane(lane.Track()));
    }

    [Fact]
    public void A_standard_play_has_no_lane_and_no_hearts()
    {
        Assert.Throws<ArgumentOutOfRangeException>(() => AscensionGrade.None.ToLane(NonogramMainTrack.Hard));
        Assert.Throws<ArgumentOutOfRangeException>(() => AscensionGrade.None.MaxHearts());
    }

    [Theory]
    [InlineData(7, 0, 0, 7)]
    [InlineData(8, 0, 1, 1)]
    [InlineData(22, 1, 0, 1)]
    [InlineData(525, 24, 2, 7)]
    [InlineData(526, 24, 2, 8)]
    public void Badges_change_until_only_the_dan_is_left(ushort number, int division, int medal, int dan)
    {
        var tier = (AscensionTier)number;

        Assert.Equal(
            (division, medal, dan), (AscensionTierArt.Division(tier), AscensionTierArt.Medal(tier), AscensionTierArt.Dan(tier)));
    }

    [Fact]
    public void Dropping_the_picked_track_keeps_the_other_picks()
    {
        NonogramMainTrack hard = NonogramMainTrack.Hard;
        AscensionPicks picks = AscensionPicks.Newb.WithModeOn(true).WithGrade(hard, AscensionGrade.G3).WithTrack(hard);

        Assert.Equal((hard, NonogramMainTrack.Normal), (picks.Track, picks.StandardTrack));
        Assert.Null(picks.WithTrack(null).Track);
        Assert.Equal("{ Flags=ModeOn, Normal=G1, Hard=G3 }", picks.WithTrack(null).ToString());
    }
}
