using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>Which cats can go on with their totem mission, which makes a regular cat happy for good.</summary>
public static class OtherlandUtils
{
    public static CatMask CollectStartableCats(CatRepo cats, TotemState totem) => NotYetHappy(cats, totem, Relationship.Fourth);
    public static CatMask CollectCompletableCats(CatRepo cats, TotemState totem) => NotYetHappy(cats, totem, Relationship.Last);

    public static bool CanMakeProgressOnTotemMission(UserData user)
    {
        if (user.FlagList.NotOpenOtherland()) return false;

        bool canStart = user.TotemState.CatInProgress is null && CollectStartableCats(user.CatRepo, user.TotemState).Any();
        return canStart || CollectCompletableCats(user.CatRepo, user.TotemState).Any();
    }

    static CatMask NotYetHappy(CatRepo cats, TotemState totem, Relationship relationship) =>
        cats.SelectCatsWithRelationship(relationship).Regulars - totem.HappyCats;
}
