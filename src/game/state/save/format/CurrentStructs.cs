using Google.FlatBuffers;

namespace Lanternloft.State;

// The structs of the current save, each named after the version that brought it. C# and FlatBuffers lay a struct out
// alike, so these declarations are the file format: never change one, add its successor (see docs/saves.md).

public readonly record struct WalletV1(ushort Gold, ushort Gem, ushort Hint) : IFlattable
{
    public int Flat(FlatBufferBuilder b) => b.PutStruct(Gold, Gem, Hint);
}

/// <param name="Checkpoint">When infinite pencils end, or else the next refill; 0 for none.</param>
public readonly record struct PencilStateV15(ushort Pencil, uint Checkpoint, byte Infinite) : IFlattable
{
    public int Flat(FlatBufferBuilder b) => b.PutStruct(Pencil, Checkpoint, Infinite);
}

public readonly record struct CatModelV18(
    uint InteriorInven, ushort MetDate, ushort FriendMedalDate, byte Type, byte Relationship, byte TreasureInven) : IFlattable
{
    public int Flat(FlatBufferBuilder b) =>
        b.PutStruct(InteriorInven, MetDate, FriendMedalDate, Type, Relationship, TreasureInven);
}

public readonly record struct MissionProgressModelV8(byte Requester, byte SubIndex) : IFlattable
{
    public int Flat(FlatBufferBuilder b) => b.PutStruct(Requester, SubIndex);
}

public readonly record struct NonogramProgressModelV21(
    ushort NormalLevel, ushort HardLevel, ushort EasySwitchOffLevel,
    ushort NormalG1 = 0, ushort NormalG2 = 0, ushort NormalG3 = 0,
    ushort HardG1 = 0, ushort HardG2 = 0, ushort HardG3 = 0) : IFlattable
{
    public int Flat(FlatBufferBuilder b) =>
        b.PutStruct(NormalLevel, HardLevel, EasySwitchOffLevel, NormalG1, NormalG2, NormalG3, HardG1, HardG2, HardG3);
}

public readonly record struct AchievementModelV3(byte Key, byte CurrentStage) : IFlattable
{
    public int Flat(FlatBufferBuilder b) => b.PutStruct(Key, CurrentStage);
}

public readonly record struct TotemStateV17(byte CatInProgress, ulong HappyCats) : IFlattable
{
    public int Flat(FlatBufferBuilder b) => b.PutStruct(CatInProgress, HappyCats);
}

public readonly record struct GiftUncoverModelV13(byte Key, byte MatchMask) : IFlattable
{
    public int Flat(FlatBufferBuilder b) => b.PutStruct(Key, MatchMask);
}

public readonly record struct TreasureProgressModelV13(byte CatType, byte PieceCount) : IFlattable
{
    public int Flat(FlatBufferBuilder b) => b.PutStruct(CatType, PieceCount);
}

public readonly record struct PremiumCatEventModelV11(byte EngagingCat, byte CurrentStage) : IFlattable
{
    public int Flat(FlatBufferBuilder b) => b.PutStruct(EngagingCat, CurrentStage);
}

public readonly record struct PremiumCatGatheringV20(ushort ExpireDateExc, byte Cat, byte TokenAmount) : IFlattable
{
    public int Flat(FlatBufferBuilder b) => b.PutStruct(ExpireDateExc, Cat, TokenAmount);
}

public readonly record struct OrgelEventV24(
    ulong UnlockState, uint NextFillTime, ushort UnlockDate, ushort FinishDay,
    byte CurrentKey, byte LastPlayed, byte Filbert, byte FinishKey) : IFlattable
{
    public int Flat(FlatBufferBuilder b) =>
        b.PutStruct(UnlockState, NextFillTime, UnlockDate, FinishDay, CurrentKey, LastPlayed, Filbert, FinishKey);
}

/// <param name="Data">The 14 levels in bits 0 to 13, the phase above them.</param>
public readonly record struct OrgelStateV18(ushort Data, byte Key) : IFlattable
{
    public int Flat(FlatBufferBuilder b) => b.PutStruct(Data, Key);
}

public readonly record struct StatisticsV20(
    uint GoldEarn, ushort LastPlayDate, ushort PlayDays,
    ushort RewardedAdWatch = 0, ushort GiftGave = 0, ushort ShinyCellClaim = 0) : IFlattable
{
    public int Flat(FlatBufferBuilder b) =>
        b.PutStruct(GoldEarn, LastPlayDate, PlayDays, RewardedAdWatch, GiftGave, ShinyCellClaim);
}

public readonly record struct AscensionStateV24(
    ushort Tier, ushort Xp, ushort RainbowPencil, byte Onboarding, byte Picks, byte GradeNormal, byte GradeHard) : IFlattable
{
    public int Flat(FlatBufferBuilder b) => b.PutStruct(Tier, Xp, RainbowPencil, Onboarding, Picks, GradeNormal, GradeHard);
}
