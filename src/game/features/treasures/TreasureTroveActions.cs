using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Text;

namespace Lanternloft.Features;

public enum TreasureAction : byte { None, OpenCabinet, ClaimPhoto, PlacePiece, StartPhoto }

/// <summary>What the player can do next about a cat's treasures.</summary>
public static class TreasureTroveActions
{
    public static TreasureAction Of(UserData user, CatModel cat) => Of(user, cat, hasGems: user.Wallet.Gem > Gem.Zero);

    public static TreasureAction Of(UserData user, CatModel cat, bool hasGems)
    {
        TreasureInven cabinet = cat.TreasureInven;
        if (cabinet.Locked) return user.MissionResult.IsAllCompleted(cat.Type) ? TreasureAction.OpenCabinet : TreasureAction.None;
        if (cabinet.Has(TreasureIndex.Third)) return TreasureAction.None;

        TreasureIndex next = cabinet.GetStaged();
        if (!user.TreasureProgressRepo.InProgress(cat.Type, out byte pieces))
            return hasGems && TreasureGate.InteriorsShort(cat, next) == 0 ? TreasureAction.StartPhoto : TreasureAction.None;

        return pieces >= next.TotalPieceCount() ? TreasureAction.ClaimPhoto
            : hasGems ? TreasureAction.PlacePiece
            : TreasureAction.None;
    }

    public static bool Any(UserData user) => user.CatRepo.Any(cat => Of(user, cat) != TreasureAction.None);

    /// <summary>Whether a player who had gems could spend them on this cat, without buying furniture first.</summary>
    public static bool GemSpends(UserData user, CatModel cat) => Of(user, cat, hasGems: true) switch
    {
        TreasureAction.None => false,
        TreasureAction.ClaimPhoto => cat.TreasureInven.GetStaged() is var claimed
            && !claimed.IsLast() && TreasureGate.InteriorsShort(cat, claimed + 1) == 0,
        _ => true,
    };

    public static bool AnyGemSpend(UserData user) => user.CatRepo.Any(cat => GemSpends(user, cat));
}

/// <summary>What keeps a cat's next photo from being started.</summary>
public static class TreasureLock
{
    /// <summary>None while the cabinet is closed or full, or a photo is in progress.</summary>
    public static TreasureIndex? Startable(UserData user, CatModel cat) =>
        cat.TreasureInven.Locked || cat.TreasureInven.Has(TreasureIndex.Third) || user.TreasureProgressRepo.InProgress(cat.Type)
            ? null
            : cat.TreasureInven.GetStaged();

    /// <summary>Tells of the furniture that is still missing, if any is.</summary>
    public static TextForm? Of(UserData user, CatModel cat)
    {
        if (Startable(user, cat) is not { } index || TreasureGate.InteriorsShort(cat, index) is not (> 0 and var missing))
            return null;

        return index.IsLast()
            ? Form(TK(Lines.Common.Unlock_InteriorAll)).Var_CatName(cat.Type)
            : Form(TK(Lines.TreasureTrove.TreasurePhoto_Locked_InteriorCount)).Var_CatName(cat.Type).Var(missing);
    }
}
