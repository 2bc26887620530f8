using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public class GiftRuleTests
{
    static BitField64 Unlocked(string steps)
    {
        UserData player = Players.At(steps);
        return GiftSampler.BuildUnlockMask(player.CatRepo.Mask, player.MissionResult);
    }

    [Theory]
    [InlineData("TutorialDone true", new[] { 0 })]
    [InlineData("CatMissions Normal 5 false", new[] { 0, 1, 2, 29 })]
    public void Gifts_come_with_their_missions(string steps, int[] gifts) => Assert.Equal(gifts, Unlocked(steps));

    [Fact]
    public void A_premium_cat_that_has_settled_in_brings_what_it_loves()
    {
        GiftInfo gift = Tables.Gift.Last(gift => gift.AnyMatch(CatUtils.PremiumMask));
        CatType cat = gift.GetMatches().First(cat => cat.IsPremium());

        Assert.False(Unlocked($"CatMissions {cat} 1 false")[gift.Key.Val()]);
        Assert.True(Unlocked($"CatMissions {cat} 3 false")[gift.Key.Val()]);
    }

    [Fact]
    public void A_gift_is_drawn_twice_only_when_all_have_been_drawn()
    {
        for (int draw = 0; draw < 20; draw++)
        {
            GiftSlotState slots = GiftSampler.Sample(4, new BitField64(0b1000_1001));

            Assert.Equal([0, 3, 7], Enumerable.Range(0, 3).Select(slot => (int)slots[slot]).Order());
            Assert.Contains((int)slots[3], (int[])[0, 3, 7]);
        }
    }

    [Fact]
    public void The_book_begins_with_the_first_gift_and_ends_with_the_locked_ones()
    {
        UserData player = Players.At("StoryAt 14; GiftGiven 2");
        var cells = GiftCollection.BuildCellData(player.GiftUncoverReg, player.CatRepo.Mask, player.MissionResult);

        Assert.Equal((GiftSampler.TutorialGift, GiftEncycloCell.State.Hidden), cells[0]);
        Assert.Equal(((GiftKey)2, GiftEncycloCell.State.Uncovered), cells[2]);
        Assert.Equal(cells.OrderBy(cell => cell.State == GiftEncycloCell.State.Locked), cells);
        Assert.Equal(GiftEncycloCell.State.Locked, cells[^1].State);
    }

    [Fact]
    public void The_match_row_leaves_cats_out_but_is_never_empty()
    {
        var gift = new GiftInfo(default, 0, 0, default, CatType.Normal, CatType.Rock, CatType.Nerd);

        Assert.Equal([null, CatType.Nerd], GiftMatchWidget.BuildCellData(gift, new(0b110), new(CatType.Rock)));
        Assert.Equal([null], GiftMatchWidget.BuildCellData(gift, new(0b111), CatUtils.AllMask));
    }
}
