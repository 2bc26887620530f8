using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>Builds a player from a save of any version. A part that the version did not have starts as a new player's.</summary>
public static class UserDataMigrator
{
    const byte FirstVersionWithoutPrefs = 24;

    public static byte GetSchemaVersion(byte[] bytes) => bytes[^1];

    public static UserData Migrate(byte version, byte[] bytes)
    {
        var root = new UserDataRoot(version, bytes);
        return new(
            (PlayId)root.PlayId,
            new StandardTime(root.Timestamp),
            new Wallet(root.Wallet),
            PencilState.Create(root),
            CatRepo.Create(root),
            new MissionProgressModel(root.MainMissionProgress),
            root.SideMissionProgress is { } side ? new(side) : MissionProgressModel.Newb(),
            new MissionResultRepo(root.MissionResult),
            new ChoreScheduleModel(new StandardTime(root.ChoreStartTime)),
            NonogramProgressModel.Create(root),
            root.CreateNonogramResultRepo(NonogramMainTrack.Normal),
            root.CreateNonogramResultRepo(NonogramMainTrack.Hard),
            NonogramThemeRewardRegistry.Unflat(root.NonogramThemeReward),
            AscensionState.Create(root),
            root.TowerSkinInven is { } towerSkins ? new(towerSkins) : TowerSkinInven.Newb(),
            root.NonogramSkinInven is { } boardSkins ? new(boardSkins) : NonogramSkinInven.Newb(),
            AchievementRepo.Create(root),
            TotemState.Create(root),
            root.GiftSlotCount ?? UserData.NewbGiftSlotCount,
            GiftUncoverReg.Create(root),
            TreasureProgressRepo.Create(root),
            root.PremiumCatEvent is { } premiumCat ? new(premiumCat) : PremiumCatEventModel.Newb(),
            root.PremiumCatGathering is { } gathering ? new(gathering) : PremiumCatGatheringModel.Newb(),
            OrgelEventModel.Create(root),
            Statistics.Create(root),
            new FlagList(root.FlagList),
            ReferralModel.Create(root.Referee),
            root.PiggyBank is { } piggyBank ? PiggyBankModel.Unflat(piggyBank) : PiggyBankModel.Newb())
        {
            PrefsMove = version < FirstVersionWithoutPrefs ? PrefsMove.Owed : PrefsMove.Settled,
        };
    }
}
