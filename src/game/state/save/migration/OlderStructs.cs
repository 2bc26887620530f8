using System.Runtime.InteropServices;
using Lanternloft.GameRules;

namespace Lanternloft.State;

// The structs that older saves hold, each with the step to the form that replaced it. Like those of the current save,
// these declarations are the file format. A stated size covers members at the end that nobody reads any more.

readonly record struct PencilStateV1(byte Pencil, uint NextFillTime)
{
    public PencilStateV15 Upgrade() => new PencilStateV9(Pencil, NextFillTime).Upgrade();
}

readonly record struct PencilStateV9(ushort Pencil, uint NextFillTime)
{
    public PencilStateV15 Upgrade() => new(Pencil, NextFillTime, Infinite: 0);
}

[StructLayout(LayoutKind.Sequential, Size = 32)]
readonly record struct CatModelV1(byte Type, uint MetTime, byte Relationship, ulong InteriorInven) : IOlderStruct<CatModelV18>
{
    public CatModelV18 Upgrade() => new CatModelV12(Type, MetTime, Relationship, (uint)InteriorInven).Upgrade();
}

readonly record struct CatModelV12(byte Type, uint MetTime, byte Relationship, uint InteriorInven) : IOlderStruct<CatModelV18>
{
    public CatModelV18 Upgrade() =>
        new CatModelV13(Type, MetTime, Relationship, InteriorInven, TreasureInven.CreateLocked().Flat()).Upgrade();
}

readonly record struct CatModelV13(byte Type, uint MetTime, byte Relationship, uint InteriorInven, byte TreasureInven)
    : IOlderStruct<CatModelV18>
{
    public CatModelV18 Upgrade() =>
        new CatModelV14(Type, MetTime, Relationship, InteriorInven, TreasureInven, FriendMedalDate: 0).Upgrade();
}

readonly record struct CatModelV14(
    byte Type, uint MetTime, byte Relationship, uint InteriorInven, byte TreasureInven, ushort FriendMedalDate)
    : IOlderStruct<CatModelV18>
{
    public CatModelV18 Upgrade() =>
        new(InteriorInven, Chrono.ToGameDate(new StandardTime(MetTime)).Val, FriendMedalDate, Type, Relationship, TreasureInven);
}

/// <param name="Completed">The last completed mission in the one order that all missions had; -1 for none.</param>
readonly record struct MissionProgressModelV1(sbyte Completed, byte IsInProgress)
{
    public MissionProgressModelV8 Upgrade()
    {
        var (cat, subIndex) = IsInProgress != 0
            ? MissionMigrationUtils.MigrateLegacyMissionIndexToMissionKey(Completed + 1)
            : MissionMigrationUtils.NoMission;
        return new((byte)cat, (byte)subIndex);
    }
}

readonly record struct NonogramProgressModelV1(ushort PlayLevelIndex)
{
    public NonogramProgressModelV21 Upgrade() => new(PlayLevelIndex, HardLevel: 0, NonogramProgressModel.EasySwitchOn);
}

readonly record struct NonogramProgressModelV4(ushort PlayLevelIndex, ushort EasySwitchOffLevel)
{
    public NonogramProgressModelV21 Upgrade() => new(PlayLevelIndex, HardLevel: 0, EasySwitchOffLevel);
}

readonly record struct NonogramProgressModelV6(ushort NormalLevel, ushort HardLevel, ushort EasySwitchOffLevel)
{
    public NonogramProgressModelV21 Upgrade() => new(NormalLevel, HardLevel, EasySwitchOffLevel);
}

readonly record struct NonogramThemeRewardKeyV1(byte Category, byte ThemeIndex) : IOlderStruct<ushort>
{
    public ushort Upgrade() => Category switch
    {
        2 => NonogramMainTrackTheme.Normal((NonogramThemeIndex)ThemeIndex).Flat(),
        3 => NonogramMainTrackTheme.Hard((NonogramThemeIndex)ThemeIndex).Flat(),
        _ => ushort.MaxValue,   // no main track, so the registry skips it
    };
}

[StructLayout(LayoutKind.Sequential, Size = 12)]
readonly record struct AchievementModelV2(byte Key, byte CurrentStage) : IOlderStruct<AchievementModelV3>
{
    public AchievementModelV3 Upgrade() => new(Key, CurrentStage);
}

readonly record struct TotemStateV5(byte CatInProgress, uint HappyCats)
{
    public TotemStateV17 Upgrade() => new(CatInProgress, HappyCats);
}

readonly record struct StatisticsV2(LegacyDate LastPlayDate, ushort PlayDays, uint GoldEarn)
{
    public StatisticsV20 Upgrade() => new(GoldEarn, LastPlayDate.ToGameDate().Val, PlayDays);
}

readonly record struct StatisticsV13(LegacyDate LastPlayDate, ushort PlayDays, uint GoldEarn, ushort GiftGave)
{
    public StatisticsV20 Upgrade() => new(GoldEarn, LastPlayDate.ToGameDate().Val, PlayDays, GiftGave: GiftGave);
}

readonly record struct StatisticsV15(
    LegacyDate LastPlayDate, ushort PlayDays, ushort RewardedAdWatch, uint GoldEarn, ushort GiftGave)
{
    public StatisticsV20 Upgrade() => new(GoldEarn, LastPlayDate.ToGameDate().Val, PlayDays, RewardedAdWatch, GiftGave);
}

readonly record struct StatisticsV18(uint GoldEarn, ushort LastPlayDate, ushort PlayDays, ushort RewardedAdWatch, ushort GiftGave)
{
    public StatisticsV20 Upgrade() => new(GoldEarn, LastPlayDate, PlayDays, RewardedAdWatch, GiftGave);
}

readonly record struct OrgelEventV18(
    ulong UnlockState, uint NextFillTime, ushort UnlockDate, byte CurrentKey, byte LastPlayed, byte Filbert)
{
    public OrgelEventV24 Upgrade() =>
        new(UnlockState, NextFillTime, UnlockDate, FinishDay: 0, CurrentKey, LastPlayed, Filbert, FinishKey: 0);
}

readonly record struct AscensionStateV23(ushort Tier, ushort Xp, ushort RainbowPencil, byte Onboarding)
{
    public AscensionStateV24 Upgrade()
    {
        AscensionPicks picks = AscensionPicks.Newb;
        return new(Tier, Xp, RainbowPencil, Onboarding, (byte)picks.Flags, picks.Normal.Val(), picks.Hard.Val());
    }
}

/// <summary>An element of an older vector.</summary>
interface IOlderStruct<out TCurrent>
{
    TCurrent Upgrade();
}
