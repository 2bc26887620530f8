using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Tests.State;

public sealed class UserDataTests
{
    static readonly Dictionary<string, Action<UserData>> _progress = new()
    {
        ["rewarded ad"] = player => player.Statistics.RewardedAdWatch++,
        ["gold earned"] = player => player.Statistics.GoldEarn = Gold.One,
        ["gift given"] = player => player.Statistics.SetGiftGaveAtLeastOne(),
        ["shiny cell"] = player => player.Statistics.ShinyCellClaim++,
        ["normal level"] = player => player.NonogramProgress.NormalLevel++,
        ["hard level"] = player => player.NonogramProgress.HardLevel++,
        ["lane"] = player => player.NonogramProgress.HardG3++,
        ["mission"] = player => player.MissionResult.SetMissionCompleted(MissionKey.MainFirst),
        ["gift slot"] = player => player.GiftSlotCount++,
        ["tower skin"] = player => player.TowerSkinInven.Add(TowerSkinKey.Night),
        ["board skin"] = player => player.NonogramSkinInven.Add(NonogramSkinKey.Catlantis),
        ["happy cat"] = player => player.TotemState.HappyCats.Set(CatType.Diver),
        ["gift match"] = player => player.GiftUncoverReg.ForceSet(default, 1),
        ["cat"] = player => player.CatRepo.DebugAddCat(CatType.Rock),
        ["relationship"] = player => player.CatRepo[0].Relationship++,
        ["furniture"] = player => player.CatRepo[0].InteriorInven.Add(InteriorIndex.First),
        ["open treasures"] = player => player.CatRepo[0].TreasureInven.Unlock(),
        ["treasure"] = player => player.CatRepo[0].TreasureInven.Add(TreasureIndex.First),
        ["medal"] = player => player.CatRepo[0].FriendMedalDate = new(5),
        ["achievement"] = player => player.AchievementRepo[default].CurrentStage++,
        ["star"] = player => player.NonogramNormalModeResultRepo.SetCompleted(NonogramLevelIndex.First, 1),
        ["hard star"] = player => player.NonogramHardModeResultRepo.SetCompleted(NonogramLevelIndex.First, 1),
        ["music box"] = player => player.OrgelEvent.UnlockKeepCurrent(new(12, 1)),
    };

    readonly UserData _player = UserData.Newb(new GameDate(1)), _other = UserData.Newb(new GameDate(2));

    public static TheoryData<string> KindsOfProgress => [.. _progress.Keys];

    [Theory, MemberData(nameof(KindsOfProgress))]
    public void Any_one_step_puts_a_copy_ahead(string step)
    {
        _progress[step](_player);

        Assert.Equal((true, false), (_player.HasProgressBeyond(_other), _other.HasProgressBeyond(_player)));
    }

    [Fact]
    public void Stock_days_and_the_order_of_floors_are_no_progress()
    {
        _player.CatRepo.DebugAddAll();
        _other.CatRepo.DebugAddAll();

        _player.CatRepo.Move(CatType.Diver, 0);
        _player.Wallet.PlusGold(new(100));
        _player.Statistics.PlayDays++;

        Assert.False(_player.HasProgressBeyond(_other) || _other.HasProgressBeyond(_player));
    }

    [Theory]
    [InlineData(0, 0, false, false)]
    [InlineData(1, 0, true, false)]
    [InlineData(0, 1, true, true)]
    [InlineData(1, 1, true, false)]
    public void Ascension_opens_on_the_track_that_is_past_its_level(int normalPast, int hardPast, bool isOpen, bool startsHard)
    {
        _player.NonogramProgress.NormalLevel = GameConfig.Ascension_TutorialUnlockLevel.Offset(normalPast);
        _player.NonogramProgress.HardLevel = GameConfig.Ascension_TutorialUnlockLevel.Offset(hardPast);

        Assert.Equal((isOpen, startsHard), (_player.IsAscensionUnlocked(), _player.AscensionIntroTrack().IsHard()));
    }

    [Fact]
    public void A_rainbow_pencil_alone_opens_ascension()
    {
        _player.Ascension.PlusRainbowPencil(RainbowPencil.One);

        Assert.True(_player.IsAscensionUnlocked());
    }

    [Fact]
    public void The_fifth_referee_fills_the_list_and_earns_the_last_reward()
    {
        ReferralModel referral = _player.Referral;
        for (uint id = 1; id <= 5; id++)
        {
            Assert.False(referral.IsFull || referral.Contains((PlayId)id));
            referral.Add((PlayId)id);
        }

        Assert.True(referral.IsFull && ReferralRewards.Get(referral.Count).IsTowerSkin());
        Assert.True(ReferralModel.Create([1, 2, 3, 4, 5, 6]).IsFull);
    }
}
