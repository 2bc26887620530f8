using Google.FlatBuffers;
using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>A cat that lives in the tower.</summary>
public sealed class CatModel(
    CatType type, GameDate metDate, Relationship relationship,
    InteriorInven interiorInven, TreasureInven treasureInven, GameDate? friendMedalDate) : IFlattable
{
    public CatModel(CatModelV18 flat) : this(
        (CatType)flat.Type,
        new(flat.MetDate),
        StoredValue.AtMost(flat.Relationship, Relationship.Last),
        new(new BitField32(flat.InteriorInven)),
        TreasureInven.Unflat(flat.TreasureInven),
        GameDate.UnflatNullable(flat.FriendMedalDate))
    { }

    public CatType Type { get; } = type;
    public GameDate MetDate { get; set; } = metDate;
    public Relationship Relationship { get; set; } = relationship;
    public InteriorInven InteriorInven { get; } = interiorInven;
    public TreasureInven TreasureInven { get; } = treasureInven;
    public GameDate? FriendMedalDate { get; set; } = friendMedalDate;

    public static CatModel New(CatType catType, GameDate date) =>
        new(catType, date, Relationship.Zero, new(), TreasureInven.CreateLocked(), friendMedalDate: null);

    public int Flat(FlatBufferBuilder b) => ToStored().Flat(b);

    /// <summary>Takes the best of this and another copy of the same cat.</summary>
    public void Merge(CatModel other)
    {
        if (other.MetDate < MetDate) MetDate = other.MetDate;
        if (other.Relationship > Relationship) Relationship = other.Relationship;
        if (FriendMedalDate is null || other.FriendMedalDate < FriendMedalDate) FriendMedalDate = other.FriendMedalDate;
        InteriorInven.Add(other.InteriorInven.GetMask());
        TreasureInven.Merge(other.TreasureInven);
    }

    public bool HasProgressBeyond(CatModel other) =>
        Relationship > other.Relationship
        || !other.InteriorInven.Owns(InteriorInven.GetMask())
        || (TreasureInven.Unlocked && other.TreasureInven.Locked)
        || TreasureInven.Count > other.TreasureInven.Count
        || (FriendMedalDate is not null && other.FriendMedalDate is null);

    public override string ToString() => Type.Str();

    internal CatModelV18 ToStored() => new(
        InteriorInven.Flat(), MetDate.Val, GameDate.FlatNullable(FriendMedalDate),
        (byte)Type, (byte)Relationship, TreasureInven.Flat());
}
