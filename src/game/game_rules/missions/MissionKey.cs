namespace Lanternloft.GameRules;

/// <summary>Names a mission by the cat that asks for it, such as Nerd:1.</summary>
public readonly record struct MissionKey(CatType Cat, MissionSubIndex Idx)
{
    public static readonly MissionKey MainFirst = new(CatType.Normal, MissionSubIndex._0);
    public static readonly MissionKey MainSecond = new(CatType.Normal, MissionSubIndex._1);

    public static MissionKey First(CatType cat) => new(cat, MissionSubIndex._0);
    public static MissionKey Last(CatType cat) => new(cat, MissionSubIndexUtils.Last(cat));

    public static MissionKey Unflat(ushort flat) => new((CatType)flat, (MissionSubIndex)(flat >> 8));
    public ushort Flat() => (ushort)(Idx.Val() << 8 | (byte)Cat);

    /// <summary>The regular cats' missions are the main story, which raises the tower's level.</summary>
    public bool IsMain() => Cat.IsRegular();

    public bool IsFirstMainMission() => this == MainFirst;
    public bool IsLastMissionForRequester() => this == Last(Cat);
    public bool HasAcceptScenario() => Idx.HasAcceptScenario();

    /// <summary>The first cat's extra mission comes at the start and brings it no closer.</summary>
    public Relationship GetRelationshipAfterComplete() => (Relationship)(Cat == CatType.Normal ? Idx : Idx + 1);

    public MissionCanonicalKey ToCanonicalKey() =>
        (MissionCanonicalKey)(Cat == CatType.Normal ? Idx.Val() : (int)Cat * MissionKeyUtils.PerCat + Idx.Val() + 1);

    public override int GetHashCode() => (int)ToCanonicalKey();
    public override string ToString() => $"{Cat}:{Idx.Str()}";
}
