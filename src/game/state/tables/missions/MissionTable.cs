using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <param name="Reqm">The pieces of the cat's own furniture that it asks for.</param>
public readonly record struct MissionInfo(CatType Cat, MissionSubIndex Idx, InteriorMask Reqm)
{
    public MissionKey Key => new(Cat, Idx);

    public bool IsRequired(InteriorIndex index) => Reqm[index];
    public override string ToString() => Key.ToString();
}

/// <summary>Every mission of every cat, in the order of their canonical keys.</summary>
public sealed class MissionTable(IEnumerable<MissionInfo> rows) : RowTable<MissionInfo>(rows)
{
    public MissionInfo this[int key] => Data[key];
    public MissionInfo this[MissionKey key] => this[(int)key.ToCanonicalKey()];

    public ReadOnlySpan<MissionInfo> Where(CatType cat) => UpTo(MissionKey.Last(cat));

    public InteriorMask WholeRequiredInteriors(CatType cat) => WholeRequiredInteriors(MissionKey.Last(cat));

    /// <summary>All that the cat has asked for by this mission, which is included.</summary>
    public InteriorMask WholeRequiredInteriors(MissionKey upTo)
    {
        InteriorMask required = default;
        foreach (MissionInfo mission in UpTo(upTo))
            required |= mission.Reqm;
        return required;
    }

    /// <summary>Gives the first mission that asks for the piece.</summary>
    public bool IsRequiredByMission(InteriorKey interior, out MissionKey key)
    {
        foreach (MissionInfo mission in Where(interior.CatType))
        {
            key = mission.Key;
            if (mission.IsRequired(interior.Index)) return true;
        }
        key = default;
        return false;
    }

    public MissionKey GetRequiringMission(InteriorKey interior) => IsRequiredByMission(interior, out MissionKey key)
        ? key
        : throw new InvalidOperationException($"No mission requires {interior}");

    ReadOnlySpan<MissionInfo> UpTo(MissionKey last) =>
        Data.AsSpan((int)MissionKey.First(last.Cat).ToCanonicalKey(), last.Idx.MissionCompleteCountAfter());
}
