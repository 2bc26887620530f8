using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Tests.State;

/// <summary>One row for each way to book: the commands that subscribers hear, and what the save then holds.</summary>
[Collection(typeof(SharedState))]
public sealed class EveryTransactionTests
{
    const CatType Cat = CatType.Normal, Guest = CatType.Shark;

    static readonly NonogramMainTrack _normal = NonogramMainTrack.Normal;
    static readonly TreasureKey _first = new(Cat, TreasureIndex.First), _last = new(Cat, TreasureIndex.Third);
    static readonly OrgelKey _box = new(3, 1);

    static readonly Case[] _cases =
        [.. Puzzles(), .. Ascension(), .. Tower(), .. Otherland(), .. Collections(), .. Events(), .. Player()];

    public static TheoryData<TransactionType, string> Cases => [.. _cases.Select(row => (row.Type, row.Commands))];

    static StandardTime Now => Booking.Now;
    static GameDate Today => Booking.Today;

    [Theory]
    [MemberData(nameof(Cases))]
    public void A_transaction_is_announced_applied_and_saved(TransactionType type, string commands)
    {
        Case row = _cases.Single(row => (row.Type, row.Commands) == (type, commands));
        using var booking = new Booking();
        row.Before?.Invoke(booking.Data);
        Assert.True(row.Read is null || !row.Expected!.Equals(row.Read(booking.Data)), "The row expects no change.");

        row.Book(booking);

        Assert.Equal([type], booking.Transactions);
        Assert.Equal(commands, string.Join(' ', booking.Commands.Select(command => command.Type)));
        Assert.True(booking.SaveFlag.IsDirty);
        Assert.Equal(row.Expected, row.Read?.Invoke(booking.Data));
        Assert.Equal(row.Expected, row.Read?.Invoke(booking.Data.Clone()));
        Assert.Empty(booking.Log.Messages);
    }

    [Fact]
    public void Only_two_transaction_types_are_never_booked() => Assert.Equal(
        [TransactionType.DebugAddCat, TransactionType.AdRewardPencilAndGold],
        Enum.GetValues<TransactionType>().Except(_cases.Select(row => row.Type)));

    // The player begins with 1000 gold, 18 pencils, 10 hints and one filbert.

    static Case[] Puzzles() =>
    [
        new(TransactionType.NonogramUnlockLevel, "PencilSpend", b => b.T.ExecuteNonogramUnlockLevel(new Pencil(11), Now),
            d => (Pencils(d), d.PencilState.NextFillTime == Now.AddSec(900)), (7, true)),
        new(TransactionType.NonogramUnlockLevel, "", b => b.T.ExecuteNonogramUnlockLevel(null, Now)),
        new(TransactionType.NonogramWin, "NonogramMainLevelComplete NonogramMainLevelChange GoldPlus",
            b => b.T.ExecuteNonogramMainLevelWin(_normal.Level(0), 2, new(3), advanceLevel: true),
            d => (d.NonogramResult.CountTotalStars(), d.NonogramProgress.NormalLevel.Val(), Gold(d), d.Statistics.GoldEarn.Val),
            (2, (ushort)1, 1003, 3)),
        new(TransactionType.NonogramWin, "NonogramMainLevelComplete",
            b => b.T.ExecuteNonogramMainLevelWin(_normal.Level((NonogramLevelIndex)11), 1, new(-1), advanceLevel: false),
            d => (d.NonogramThemeRewards.Contains(_normal.WithTheme(0)), Gold(d)), (true, 1000),
            Before: d => d.NonogramResult.Normal.SetAllCompletedUntil((NonogramLevelIndex)11, 3)),
        new(TransactionType.NonogramThemeRewardClaim, "NonogramThemeRewardUnset GoldPlus",
            b => b.T.ExecuteNonogramThemeRewardClaim(_normal.WithTheme(0), new(3)),
            d => (d.NonogramThemeRewards.Count, Gold(d)), (0, 1003),
            Before: d => d.NonogramThemeRewards.Set(_normal.WithTheme(0))),
        new(TransactionType.NonogramRefillHintItem, "HintItemPlus", b => b.T.ExecuteNonogramRefillHintItem(),
            d => d.Wallet.HintItem, 20),
        new(TransactionType.NonogramUseHintItem, "HintItemUse", b => b.T.ExecuteNonogramUseHintItem(), d => d.Wallet.HintItem, 9),
        new(TransactionType.NonogramShinyCellReward, "PremiumCatGatheringTokenInc ShinyCellClaimInc",
            b => b.T.TryExecuteShinyCellToken(),
            d => ((int)d.PremiumCatGathering.TokenAmount, (int)d.Statistics.ShinyCellClaim), (1, 1), Before: Gathering),
    ];

    static Case[] Ascension() =>
    [
        new(TransactionType.NonogramUnlockLevel, "RainbowPencilSpend", b => b.T.ExecuteNonogramAscensionUnlockLevel(new(2)),
            d => Rainbows(d), 3, Before: d => d.Ascension.PlusRainbowPencil(new(5))),
        new(TransactionType.NonogramWin, "NonogramAscensionAdvance GoldPlus AscensionXpAdd RainbowPencilPlus",
            b => b.T.ExecuteNonogramAscensionFreshWin(b.Data.NonogramProgress, AscensionLane.HardG1, out _, out _),
            d => ((int)d.NonogramProgress.HardG1, Gold(d), (int)d.Ascension.Xp, Rainbows(d)), (1, 1010, 2, 10)),
        new(TransactionType.NonogramWin, "NonogramAscensionAdvance GoldPlus AscensionXpAdd",
            b => b.T.ExecuteNonogramAscensionFreshWin(b.Data.NonogramProgress, AscensionLane.NormalG2, out _, out _),
            d => ((int)d.NonogramProgress.NormalG2, Gold(d), (int)d.Ascension.Xp), (1, 1004, 1)),
        new(TransactionType.AscensionPromotion, "AscensionPromote GoldPlus",
            b => b.T.ExecuteAscensionPromotion(b.Data.Ascension, out _, out _),
            d => ((int)d.Ascension.Tier, (int)d.Ascension.Xp, Gold(d)), (1, 2, 1010),
            Before: d => d.Ascension.AddXp((AscensionXp)3)),
        new(TransactionType.AscensionPromotion, "AscensionXpAdd AscensionPromote GoldPlus",
            b => b.T.ExecuteDebugAscensionPromotion(b.Data.Ascension, out _, out _),
            d => ((int)d.Ascension.Tier, (int)d.Ascension.Xp, Gold(d)), (3, 0, 1030),
            Before: d => d.Ascension.DebugSetStanding(new((AscensionTier)2, (AscensionXp)4))),
        new(TransactionType.AscensionOnboarding, "AscensionOnboardingSet",
            b => b.T.ExecuteAscensionOnboarding(AscensionOnboarding.Done),
            d => d.Ascension.Onboarding, AscensionOnboarding.Done),
        new(TransactionType.RainbowPencilPackPurchase, "GoldMinus RainbowPencilPlus", b => b.T.ExecuteRainbowPencilPackPurchase(),
            d => (Gold(d), Rainbows(d)), (730, 30)),
        new(TransactionType.RainbowPencilExchange, "PencilSpend GoldMinus RainbowPencilPlus",
            b => b.T.ExecuteRainbowPencilExchange(new(5), Now), d => (Pencils(d), Gold(d), Rainbows(d)), (13, 985, 5)),
    ];

    static Case[] Tower() =>
    [
        new(TransactionType.InteriorPurchase, "GoldMinus InteriorAdd", b => b.T.ExecuteInteriorPurchase(InteriorKey.Tutorial),
            d => (Gold(d), d.CatRepo[Cat].InteriorInven.Owns(InteriorIndex.First)), (992, true)),
        new(TransactionType.MissionStart, "MissionStart", b => b.T.ExecuteMissionStart(MissionKey.First(Guest)),
            d => (d.SideMissionProgress.IsInProgress(Guest), d.MainMissionProgress.InProgress), (true, false),
            Before: d => d.CatRepo.AddNew(Guest, Today)),
        new(TransactionType.MissionComplete, "MissionComplete PencilPlus",
            b => b.T.ExecuteMissionComplete(MissionKey.MainFirst, out _),
            d => ((int)d.TowerLevel, d.MainMissionProgress.InProgress, Pencils(d)), (2, false, 19),
            Before: d => d.MissionProgress.SetInProgress(MissionKey.MainFirst)),
        new(TransactionType.MissionComplete, "MissionComplete CatAdvanceRelationship PencilPlus",
            b => b.T.ExecuteMissionComplete(MissionKey.MainSecond, out _),
            d => d.CatRepo[Cat].Relationship, Relationship.First,
            Before: d => d.MissionProgress.SetInProgress(MissionKey.MainSecond)),
        new(TransactionType.CatMovein, "CatAdd PencilPlus", b => b.T.ExecuteCatMovein(CatType.Rock),
            d => (d.CatRepo[^1].Type, d.CatRepo[^1].MetDate == Today, Pencils(d)), (CatType.Rock, true, 21)),
        new(TransactionType.CatRelationshipToMax, "CatAdvanceRelationship", b => b.T.ExecuteCatRelationshipToMax(Cat),
            d => d.CatRepo[Cat].Relationship, Relationship.Last),
        new(TransactionType.CatReorder, "CatMove CatMove GoldMinus", b => Reorder(b, new(50), CatType.Diver, Guest, CatType.Snow),
            d => (string.Join(' ', d.CatRepo), Gold(d)), ("Normal Diver Shark Snow", 950), Before: ThreeGuests),
        new(TransactionType.CatReorder, "CatMove", b => Reorder(b, default, Guest, CatType.Snow, CatType.Diver),
            d => (string.Join(' ', d.CatRepo), Gold(d)), ("Normal Shark Snow Diver", 1000), Before: ThreeGuests),
        new(TransactionType.ChoreReschedule, "ChoreReschedule", b => b.T.ExecuteChoreReschedule(), d => ChoreIn(d), 1800),
        new(TransactionType.ChoreComplete, "ChoreReschedule PencilPlus",
            b => b.T.ExecuteChoreComplete(true, Now.AddSec(-100), out _),
            d => (ChoreIn(d), Pencils(d)), (1700, 19)),
        new(TransactionType.ChoreComplete, "ChoreReschedule GoldPlus", b => b.T.ExecuteChoreComplete(false, Now, out _),
            d => Gold(d), 1003),
    ];

    static Case[] Otherland() =>
    [
        new(TransactionType.OtherlandEntranceOpen, "FlagSet", b => b.T.ExecuteOtherlandEntranceOpen(),
            d => d.FlagList.HasOpenOtherland(), true),
        new(TransactionType.TotemMissionStart, "TotemStateSetCatInProgress", b => b.T.ExecuteTotemMissionStart(Cat),
            d => d.TotemState.CatInProgress, Cat),
        new(TransactionType.TotemMissionComplete, "TotemStateChangeCatToHappy GoldPlus",
            b => b.T.ExecuteTotemMissionComplete(Cat),
            d => (d.TotemState.CatInProgress is null, d.TotemState.HappyCats[Cat], Gold(d)), (true, true, 1005),
            Before: d => d.TotemState.CatInProgress = Cat),
        new(TransactionType.TreasureInvenUnlock, "TreasureInvenUnlock", b => b.T.ExecuteTreasureInvenUnlock(Cat),
            d => d.CatRepo[Cat].TreasureInven.Unlocked, true),
        new(TransactionType.TreasurePhotoUnlock, "TreasureProgressStart", b => b.T.ExecuteTreasurePhotoUnlock(_first),
            d => d.TreasureProgressRepo.InProgress(Cat), true),
        new(TransactionType.TreasurePhotoAddPiece, "GemMinus TreasureProgressAdd",
            b => b.T.ExecuteTreasurePhotoAddPiece(_first, Gem.One),
            d => (d.TreasureProgressRepo.SumPieceCount(), d.Wallet.Gem.Val), (9, 2),
            Before: d =>
            {
                Assembling(d, _first);
                d.Wallet.Gem = new(3);
            }),
        new(TransactionType.TreasureClaim, "TreasureAdd TreasureProgressEnd", b => b.T.ExecuteTreasureClaim(_first),
            d => (d.CatRepo.SumTreasureCount(), d.TreasureProgressRepo.AnyProgress(), d.CatRepo.CountFriendMedals()),
            (1, false, 0),
            Before: d => Assembling(d, _first)),
        new(TransactionType.TreasureClaim, "TreasureAdd TreasureProgressEnd FriendMedalSet", b => b.T.ExecuteTreasureClaim(_last),
            d => (d.CatRepo.SumTreasureCount(), d.CatRepo[Cat].FriendMedalDate == Today), (3, true),
            Before: d => Assembling(d, _last)),
    ];

    static Case[] Collections() =>
    [
        new(TransactionType.GiftGive, "GoldMinus GemPlus GiftSlotEject GiftGaveIncrease GiftUncover GiftMatchUncover",
            b => b.T.ExecuteGiftGive(0, 0, Now, Cat, wasHidden: true, oldMatchMask: 0, isFree: false, out _, out _),
            d => (Gold(d), d.Wallet.Gem.Val, (int)d.Statistics.GiftGave, d.GiftUncoverReg.IsUncovered(0, 0)), (988, 1, 1, true)),
        new(TransactionType.GiftGive, "GemPlus GiftSlotEject GiftGaveIncrease",
            b => b.T.ExecuteGiftGive(0, 0, Now, Cat, wasHidden: false, oldMatchMask: 1, isFree: true, out _, out _),
            d => (Gold(d), d.Wallet.Gem.Val), (1000, 1)),
        new(TransactionType.GiftSlotPurchase, "GoldMinus GiftSlotAdd", b => b.T.ExecuteGiftSlotUnlock(new(1)),
            d => (int)d.GiftSlotCount, 3),
        new(TransactionType.GiftFoundReward, "GoldPlus", b => b.T.ExecuteGiftFoundReward(), d => Gold(d), 1003),
        new(TransactionType.NonogramSkinPurchase, "NonogramSkinAdd GoldMinus",
            b => b.T.ExecuteNonogramSkinPurchase(NonogramSkinKey.CheckRed),
            d => (d.NonogramSkinInven.Has(NonogramSkinKey.CheckRed), Gold(d)), (true, 800)),
        new(TransactionType.NonogramSkinPurchase, "NonogramSkinAdd",
            b => b.T.ExecuteNonogramSkinPurchase(NonogramSkinKey.SkyNight),
            d => d.NonogramSkinInven.Has(NonogramSkinKey.SkyNight), true),
        new(TransactionType.TowerSkinPurchase, "TowerSkinAdd GoldMinus", b => b.T.ExecuteTowerSkinPurchase(TowerSkinKey.Night),
            d => (d.TowerSkinInven.Has(TowerSkinKey.Night), Gold(d)), (true, 850)),
        new(TransactionType.AchievementComplete, "AchievementUpdateStage GoldPlus", b => Achieve(b, 0),
            d => (d.AchievementRepo.GetStage(0), Gold(d)), (AchievementStage.Stage1, 1003)),
        new(TransactionType.AchievementComplete, "AchievementUpdateStage PencilPlus", b => Achieve(b, (AchievementKey)1),
            d => Pencils(d), 20),
    ];

    static Case[] Events() =>
    [
        new(TransactionType.PremiumCatGatheringStart, "PremiumCatGatheringStart",
            b => b.T.ExecutePremiumCatGatheringStart(Guest, Today),
            d => (d.PremiumCatGathering.Cat, d.PremiumCatGathering.ExpireDateExc == Today.AddDays(8)), (Guest, true)),
        new(TransactionType.PremiumCatGatheringEnd, "PremiumCatGatheringClear", b => b.T.ExecutePremiumCatGatheringEnd(),
            d => d.PremiumCatGathering.None(), true, Before: Gathering),
        new(TransactionType.PremiumCatGatheringClaim, "CatAdd PremiumCatEventStartEngaging PremiumCatGatheringClear",
            b => b.T.ExecutePremiumCatGatheringClaim(Guest),
            d => (d.CatRepo.Has(Guest), d.PremiumCatEvent.IsEngaging(Guest), d.PremiumCatGathering.None()), (true, true, true),
            Before: Gathering),
        GuestTask(PremiumCatTaskStage._0, "PremiumCatEventAdvanceStage PencilPlus", d => (Stage(d), Pencils(d)), (1, 38)),
        GuestTask(PremiumCatTaskStage._2, "PremiumCatEventAdvanceStage NonogramSkinAdd",
            d => (Stage(d), d.NonogramSkinInven.Has(NonogramSkinKey.Beach)), (3, true)),
        GuestTask(PremiumCatTaskStage._4, "PremiumCatEventStopEngaging TowerSkinAdd",
            d => (d.PremiumCatEvent.IsEngaging(), d.TowerSkinInven.Has(TowerSkinKey.Island)), (false, true)),

        new(TransactionType.OrgelLevelStart, "", b => b.T.ExecuteOrgelLevelStart(_box, Now),
            d => (d.OrgelEvent.IsMidway(_box), d.OrgelEvent.GetStartDate(_box)?.CalendarDay == Today), (true, true)),
        new(TransactionType.OrgelLevelComplete, "OrgelLevelComplete", b => CompleteBoxLevel(b, IntroPart.Intro02),
            d => (d.OrgelEvent[_box].Completed(OrgelLevel.First), d.OrgelEvent.LastPlayed == _box), (true, true),
            Before: OpenBox),
        new(TransactionType.OrgelLevelComplete, "OrgelLevelComplete PencilPlus", b => CompleteBoxLevel(b, IntroPart.Intro03),
            d => Pencils(d), 19, Before: OpenBox),
        new(TransactionType.OrgelRewardClaim, "OrgelRewardClaim GoldPlus",
            b => b.T.ExecuteOrgelRewardClaim(_box, OrgelPhase.Reward1, new(10), gem: null),
            d => (d.OrgelEvent[_box].Phase, Gold(d)), (OrgelPhase.Reward1, 1010), Before: OpenBox),
        new(TransactionType.OrgelRewardClaim, "OrgelRewardClaim GoldPlus GemPlus",
            b => b.T.ExecuteOrgelRewardClaim(_box, OrgelPhase.Completed, new(15), Gem.One),
            d => (d.OrgelEvent.IsCompleted(_box), d.Wallet.Gem.Val), (true, 1), Before: OpenBox),
        new(TransactionType.OrgelFilbertMinus, "", b => b.T.ExecuteOrgelFilbertMinus(Now),
            d => (Filberts(d), d.OrgelEvent.NextFillTime?.ToLocal().Hour == 17), (0, true)),
        new(TransactionType.OrgelFilbertPlus, "", b => b.T.ExecuteOrgelFilbertPlus(), d => Filberts(d), 2),
        new(TransactionType.OrgelFilbertAdReward, "", b => b.T.ExecuteOrgelFilbertAdReward(Now),
            d => (Filberts(d), d.OrgelEvent.NextFillTime is null), (1, true), Before: d => d.OrgelEvent.ClearFilbert(Now)),
        new(TransactionType.OrgelPlayRefund, "", b => b.T.ExecuteOrgelPlayRefund(gems: null),
            d => (Filberts(d), d.OrgelEvent.NextFillTime is null), (1, true), Before: d => d.OrgelEvent.SpendFilbert(Now)),
        new(TransactionType.OrgelPlayRefund, "GemPlus", b => b.T.ExecuteOrgelPlayRefund(new Gem(5)), d => d.Wallet.Gem.Val, 5),
    ];

    static Case[] Player() =>
    [
        new(TransactionType.WalletMoneyMinus, "GoldMinus", b => b.T.ExecuteWalletMoneyMinus(new Gold(40)), d => Gold(d), 960),
        new(TransactionType.WalletMoneyMinus, "GemMinus", b => b.T.ExecuteWalletMoneyMinus(new Gem(4)),
            d => d.Wallet.Gem.Val, 1, Before: d => d.Wallet.SetGem(new(5))),
        new(TransactionType.AdRewardPencil, "PencilPlus", b => b.T.ExecuteAdRewardPencil(new(6)), d => Pencils(d), 24),
        new(TransactionType.VisitCommunityReward, "FlagSet PencilPlus", b => b.T.ExecuteVisitCommunityReward(),
            d => (d.FlagList.HasReceivedVisitCommunityReward(), Pencils(d)), (true, 20)),
        new(TransactionType.DevLetterClaimReward, "FlagSet GoldPlus PencilPlus", b => b.T.ExecuteDevLetterReward(),
            d => (d.FlagList.HasReceivedDevLetterReward(), Gold(d), Pencils(d)), (true, 1005, 21)),
        new(TransactionType.ReferralAddReferee, "ReferralAddReferee PencilPlus",
            b => b.T.ExecuteReferralAddRefereeAndClaimReward((PlayId)uint.MaxValue, 1),
            d => (d.Referral.Contains((PlayId)uint.MaxValue), Pencils(d)), (true, 23)),
        new(TransactionType.StatisticsUpdateLastPlayDate, "LastPlayDateUpdate", b => b.T.ExecuteUpdateLastPlayDate(new(2000)),
            d => d.Statistics.LastPlayDate, new GameDate(2000)),
        new(TransactionType.StatisticsIncreasePlayDays, "PlayDaysInc", b => b.T.ExecuteIncreasePlayDays(),
            d => (int)d.Statistics.PlayDays, 1),
        new(TransactionType.DebugMoneyPlus, "RainbowPencilPlus", b => b.T.ExecuteDebugMoneyPlus(CurrencyType.RainbowPencil, 7),
            d => Rainbows(d), 7),
        new(TransactionType.DebugMoneyMinus, "GoldMinus", b => b.T.ExecuteDebugMoneyMinus(CurrencyType.Gold, 7), d => Gold(d),
            993),
    ];

    static Case GuestTask(PremiumCatTaskStage stage, string commands, Func<UserData, object?> read, object expected) =>
        new(TransactionType.PremiumCatTaskReward, commands, b => b.T.ExecutePremiumCatTaskReward(Guest, stage), read, expected,
            Before: d => d.PremiumCatEvent.ForceStartEngaging(Guest, stage));

    static int Gold(UserData d) => d.Wallet.Gold.Val;
    static int Pencils(UserData d) => d.PencilState.Pencil.Value;
    static int Rainbows(UserData d) => d.Ascension.RainbowPencil.Val;
    static int Filberts(UserData d) => d.OrgelEvent.Filbert.Value;
    static int ChoreIn(UserData d) => (d.ChoreSchedule.StartTime - Now).Val;
    static int Stage(UserData d) => d.PremiumCatEvent.IsEngaging(Guest, out PremiumCatTaskStage stage) ? stage.Val() : -1;

    static void Gathering(UserData d) => d.PremiumCatGathering.Start(Guest, Today);
    static void OpenBox(UserData d) => d.OrgelEvent.Unlock(_box, OrgelDate.FromTime(Now), replaceCurrent: true);
    static void ThreeGuests(UserData d) =>
        Array.ForEach([CatType.Snow, Guest, CatType.Diver], cat => d.CatRepo.AddNew(cat, Today));

    static void Assembling(UserData d, TreasureKey treasure)
    {
        d.CatRepo[Cat].TreasureInven.ForceUnlock(treasure.Index.Val());
        d.TreasureProgressRepo.ForceSetProgress(Cat, 8);
    }

    static void Reorder(Booking b, Gold price, params CatType[] aboveTheFirst) =>
        b.T.ExecuteCatReorder(b.Data.CatRepo, b.Data.MissionResult, [Cat, .. aboveTheFirst], price);

    static void CompleteBoxLevel(Booking b, IntroPart seen) =>
        b.T.ExecuteOrgelLevelComplete(b.Data.OrgelEvent, new() { OrgelIntroSeen = seen }, _box, OrgelLevel.First, out _);

    static void Achieve(Booking b, AchievementKey key)
    {
        b.T.BeginAchievementComplete(Tables.Achievement[key], AchievementStage.Stage0, AchievementStage.Stage1);
        Assert.Equal(new(key, AchievementStage.Stage1), b.T.GetCommand_AchievementUpdateStage());
        b.T.End();
    }

    sealed record Case(
        TransactionType Type, string Commands, Action<Booking> Book,
        Func<UserData, object?>? Read = null, object? Expected = null, Action<UserData>? Before = null);
}
