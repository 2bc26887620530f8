namespace Lanternloft.GameRules;

/// <summary>Numbers all missions without gaps, cat after cat.</summary>
public enum MissionCanonicalKey : short;

public static class MissionKeyUtils
{
    internal const int PerCat = 4;

    public static MissionKey ToMissionKey(this MissionCanonicalKey key)
    {
        if ((int)key <= PerCat) return new(CatType.Normal, (MissionSubIndex)key);

        var (cat, subIndex) = Math.DivRem((int)key - 1, PerCat);
        return new((CatType)cat, (MissionSubIndex)subIndex);
    }
}
