using Lanternloft.GameRules;

namespace Lanternloft.State;

public static class UnlockInteriorCollector
{
    /// <summary>
    /// What a mission puts on sale: the newest cat's pieces first, and of each cat's first those it will ask for.
    /// </summary>
    public static List<InteriorInfo> Collect(MissionKey completed)
    {
        IEnumerable<CatType> cats = completed.IsMain() ? CatUtils.RegularsOrdered.Reverse() : [completed.Cat];
        return [.. cats.SelectMany(cat => Tables.Interior[cat]
            .Where(piece => piece.Unlock == completed)
            .OrderByDescending(piece => Tables.Mission.IsRequiredByMission(piece.Key, out _))
            .ThenBy(piece => piece.Order))];
    }
}
