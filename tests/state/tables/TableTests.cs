using Lanternloft.GameRules;
using Lanternloft.State;
using static Lanternloft.GameRules.CatType;

namespace Lanternloft.Tests.State;

public class TableTests
{
    [Theory]
    [InlineData(0, "Normal:0 Normal:1 Normal:2 Rock:0 Rock:1 Nerd:0 Normal:3 Boss:0 Nerd:1 Normal:4 Rock:2 Tropical:0 Boss:1")]
    [InlineData(95, "Pilot:0 Sleepy:1 Birder:3 Boardgame:2 Vacation:0 Pilot:1 Boardgame:3 Sleepy:2")]
    [InlineData(103, "Vacation:1 Sleepy:3 Pilot:2 Vacation:2 Pilot:3 Vacation:3")]
    public void Four_cats_take_turns_with_their_missions(int from, string missions) =>
        Assert.StartsWith(missions, string.Join(' ', MainMissionOrderTable.Traverse().Skip(from)));

    [Fact]
    public void The_main_order_has_each_regular_cats_missions_once_and_in_order()
    {
        Assert.Equal(TowerLevel.Last.ToIndex(), MainMissionOrderTable.Count);
        Assert.All(CatUtils.RegularsOrdered, cat => Assert.Equal(
            Tables.Mission.Where(cat).ToArray().Select(mission => mission.Key),
            MainMissionOrderTable.Traverse().Where(key => key.Cat == cat)));
    }

    [Fact]
    public void No_furniture_that_a_save_may_hold_has_gone()
    {
        InteriorTable all = Tables.Interior;

        Assert.Equal(
            [
                17, 15, 20, 15, 17, 17, 16, 15, 13, 18, 20, 26, 19, 22, 21, 24, 26, 30,
                26, 25, 27, 22, 24, 26, 21, 27, 25, 28, 32, 28, 25, 31, 25, 28, 25, 27,
            ],
            CatUtils.All.Select(cat => all[cat].Count));
        Assert.Equal((558, 143), (all.Count(piece => piece.StandsOnFloor), all.Count(piece => piece.Hangs)));
        Assert.Equal((244, 60), (all.Count(piece => piece.Parent is not null), all.Count(piece => piece.Unlock is null)));
    }

    [Theory]
    [InlineData(0, 0, 8, true, false, null, "")]
    [InlineData(1, 3, 28, false, false, null, "Rock:2")]
    [InlineData(8, 1, 16, true, false, null, "Normal:0")]
    [InlineData(11, 2, 14, true, false, 8, "Normal:1")]
    [InlineData(13, 13, 12, false, true, null, "Normal:1")]
    [InlineData(1703, 3, 20, false, true, 25, "Holiday:2")]
    public void A_piece_arrives_as_it_was_written(
        ushort key, int order, int price, bool stands, bool hangs, int? parent, string unlock)
    {
        InteriorInfo piece = Tables.Interior[new InteriorKey(key)];

        Assert.Equal((order, price, stands, hangs), (piece.Order, piece.Price.Val, piece.StandsOnFloor, piece.Hangs));
        Assert.Equal((parent, unlock), (piece.Parent?.Idx(), $"{piece.Unlock}"));
    }

    [Fact]
    public void A_room_sorts_and_prices_a_choice_of_its_pieces()
    {
        CatInteriorTable room = Tables.Interior[Normal];
        var choice = new InteriorMask(1 << 1 | 1 << 8 | 1 << 11);
        List<InteriorInfo> sorted = [];
        room.GetSorted(choice, sorted);

        Assert.Equal([8, 11, 1], sorted.Select(piece => piece.Index.Idx()));
        Assert.Equal((14, 0), (room.GetLowestPrice(choice).Val, room.GetLowestPrice(default).Val));
        Assert.Equal(uint.MaxValue, (uint)Tables.Interior[Boardgame].BuildAllMask());
        Assert.StartsWith(
            "Space has 13 interiors", Assert.Throws<ArgumentOutOfRangeException>(() => Tables.Interior[Space][13]).Message);
    }

    [Fact]
    public void Missions_unlock_each_piece_once_and_show_the_wanted_ones_first()
    {
        int[] first = [.. UnlockInteriorCollector.Collect(MissionKey.MainFirst).Select(piece => (int)piece.Key.Val)];

        Assert.Equal([8, 5], first[..2]);
        Assert.Equal([7, 16], first[2..].Order());
        Assert.Equal(
            Tables.Interior.Where(piece => !piece.IsUnlockedInTheFirstPlace()),
            Tables.Mission.SelectMany(mission => UnlockInteriorCollector.Collect(mission.Key)).OrderBy(piece => piece.Key.Val));
    }

    [Fact]
    public void A_piece_that_is_asked_for_twice_belongs_to_the_earlier_mission()
    {
        var amplifier = new InteriorKey(Rock, (InteriorIndex)2);

        Assert.True(Tables.Mission[MissionKey.Last(Rock)].IsRequired(amplifier.Index));
        Assert.Equal("Rock:1", Tables.Mission.GetRequiringMission(amplifier).ToString());
        Assert.Throws<InvalidOperationException>(() => Tables.Mission.GetRequiringMission(new(Normal, (InteriorIndex)16)));
    }

    [Fact]
    public void The_next_cat_is_the_first_regular_one_that_is_missing()
    {
        using var log = new LogCapture();

        Assert.True(
            Tables.CatUnlock.TryGetNextCatToUnlock(new(Normal, Rock, Nerd, Shark), out var cat, out var after, out var price));
        Assert.Equal((Boss, "Normal:3", new Gold(5)), (cat, $"{MainMissionOrderTable.Get(after)}", price));
        Assert.Null(Tables.CatUnlock.GetCatUnlockingPrice(Rock));
        Assert.False(Tables.CatUnlock.TryGetNextCatToUnlock(CatUtils.RegularMask, out _));
        Assert.Empty(log.Messages);
    }

    [Fact]
    public void A_cat_has_its_colours_and_its_diary()
    {
        Assert.Equal("#9C86B4", Tables.CatColorScheme[Rock][CatColorKey.InteriorFloor].ToString());
        Assert.Equal([1, 2, 0, 2], new uint[] { 0, 1, 2, 3 }.Select(tag => (int)Tables.CatDiary[Snow].GetTagUnlock(tag)));
    }

    [Fact]
    public void A_gift_knows_who_loves_it()
    {
        GiftInfo box = Tables.Gift[0], teaSet = Tables.Gift[(GiftKey)18];

        Assert.Equal([Normal, Nerd], box.GetMatches());
        Assert.Equal((true, 1), (box.TryGetMatchIndex(Nerd, out byte index), index));
        Assert.Equal((false, 255), (box.TryGetMatchIndex(CatUtils.NoCat, out index), index));
        Assert.Throws<ArgumentOutOfRangeException>("matchIndex", () => box.GetMatch(2));
        Assert.Equal((5, Sleepy, 35, 3), (teaSet.CountMatch(), teaSet.GetMatch(4), teaSet.Price.Val, teaSet.MatchReward.Val));
        Assert.All(CatUtils.All, cat => Assert.Contains(Tables.Gift, gift => gift.AnyMatch(new(cat))));
    }

    [Fact]
    public void Gifts_and_achievements_can_be_looked_for_in_lists()
    {
        Assert.Equal(3, Tables.Gift.Data.IndexOf(Tables.Gift[(GiftKey)3]));
        Assert.Equal(7, Tables.Achievement.Data.IndexOf(Tables.Achievement[(AchievementKey)7]));
    }

    [Fact]
    public void Skins_are_found_by_key_whatever_their_row()
    {
        Assert.Equal(
            [
                new(16, SkinUnlockCondition.CreatePremiumCatEvent(Vampire), Gold.Zero),
                new(6, SkinUnlockCondition.CreateCatCount(12), new(200)),
            ],
            Tables.TowerSkin.BuildGenericSkinData([TowerSkinKey.Vampire, TowerSkinKey.Autumn]));
        Assert.Equal(100, Tables.NonogramSkin[NonogramSkinKey.SkyDawn].Price.Val);
        Assert.Throws<KeyNotFoundException>(() => Tables.TowerSkin[(TowerSkinKey)3]);
    }

    [Theory]
    [InlineData(0, true, 3, 6, 9, 12, 15)]
    [InlineData(7, false, 6, 11, 17)]
    [InlineData(43, false, 10, 30, 100, 250, 500)]
    public void An_achievement_goes_through_its_goals(byte key, bool isReported, params int[] goals)
    {
        AchievementInfo achievement = Tables.Achievement[(AchievementKey)key];
        List<int> passed = [];
        for (AchievementStage stage = 0; !stage.IsAllCompleted(); stage = achievement.GetNextStage(stage))
            passed.Add(achievement.GetGoalForStage(stage));

        Assert.Equal(goals, passed);
        Assert.Equal(isReported, Tables.Achievement.ShouldReportToPlatform(achievement.Key));
    }

    [Theory]
    [InlineData(Holiday, 11, true, true, false)]
    [InlineData(Holiday, 1, false, false, true)]
    [InlineData(Holiday, 4, false, false, false)]
    [InlineData(Shark, 6, false, true, false)]
    public void A_sale_goes_round_the_years_end(CatType cat, byte month, bool isPre, bool isNormal, bool isExtended)
    {
        PremiumCatEventInfo sale = Tables.PremiumCatEvent[cat];
        var now = (Month)month;

        Assert.Equal(
            (isPre, isNormal, isExtended), (sale.IsInPreSale(now), sale.IsInNormalSale(now), sale.IsInExtendedSale(now)));
    }

    [Fact]
    public void A_premium_cats_tasks_pay_its_own_skins()
    {
        PremiumCatEventInfo shark = Tables.PremiumCatEvent[Shark];

        Assert.Equal((2, 4), (shark.RewardStageOf(NonogramSkinKey.Beach).Val(), shark.RewardStageOf(TowerSkinKey.Island).Val()));
        Assert.Throws<ArgumentException>("skin", () => shark.RewardStageOf(NonogramSkinKey.Holiday));
    }

    [Fact]
    public void Collecting_uses_sprites_and_cleaning_templates()
    {
        Assert.Equal([Address.ChoreItem_Socks], Tables.Chore[ChoreType.CollectThings, 4].ItemSprites);
        Assert.All(Tables.Chore[ChoreType.CleanRoom], chore => Assert.NotEmpty(chore.ItemSprites));
    }

    [Fact]
    public void A_missing_or_cut_file_says_what_to_do()
    {
        using var folder = new TempFolder();
        Assert.Contains("run the baker", Assert.Throws<InvalidDataException>(() => TableContainer.Load(folder.Path)).Message);

        File.WriteAllBytes(folder[TableContainer.FileName], Tables.Instance.ToBytes()[..^2]);
        Assert.Contains("run the baker", Assert.Throws<InvalidDataException>(() => TableContainer.Load(folder.Path)).Message);
    }
}
