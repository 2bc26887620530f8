using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>A piece of furniture. One that neither stands nor hangs rests on its parent or lies flat on the wall.</summary>
/// <param name="Order">Its place in the cat's shop, by which pieces sort.</param>
public readonly record struct InteriorInfo(InteriorKey Key, byte Order, Gold Price, bool StandsOnFloor, bool Hangs)
    : IComparable<InteriorInfo>
{
    const MissionCanonicalKey FromTheStart = (MissionCanonicalKey)(-1);
    const InteriorIndex NoParent = (InteriorIndex)255;

    readonly MissionCanonicalKey _unlock = FromTheStart;
    readonly InteriorIndex _parent = NoParent;

    /// <summary>The mission whose completion puts the piece on sale; none when it is there from the start.</summary>
    public MissionKey? Unlock
    {
        get => _unlock == FromTheStart ? null : _unlock.ToMissionKey();
        init => _unlock = value?.ToCanonicalKey() ?? FromTheStart;
    }

    /// <summary>The piece that must be owned first.</summary>
    public InteriorIndex? Parent
    {
        get => _parent == NoParent ? null : _parent;
        init => _parent = value ?? NoParent;
    }

    public CatType Owner => Key.CatType;
    public InteriorIndex Index => Key.Index;

    public bool TryGetParent(out InteriorIndex parent)
    {
        parent = Parent.GetValueOrDefault();
        return Parent is not null;
    }

    public bool TryGetMissionKeyToCompleteForUnlock(out MissionKey key)
    {
        key = Unlock.GetValueOrDefault();
        return Unlock is not null;
    }

    public InteriorIndex ForceGetParent() => Parent ?? throw new InvalidOperationException($"부모 가구가 없는 가구입니다: {Key}");

    public MissionKey ForceGetMissionKeyToCompleteForUnlock() =>
        Unlock ?? throw new InvalidOperationException($"해금 미션이 따로 존재하지 않는 가구입니다: {Key}");

    public bool IsUnlockedInTheFirstPlace() => _unlock == FromTheStart;
    public bool IsUnlockAtExactMission(MissionCanonicalKey key) => _unlock == key;

    public int CompareTo(InteriorInfo other) => (Order, Index.Val()).CompareTo((other.Order, other.Index.Val()));
    public override string ToString() => Key.ToString();
}
