using Lanternloft.GameRules;

namespace Lanternloft.State;

/// <summary>One venue: its coins, and the interiors placed in it, each of which raises its rank.</summary>
public sealed class VenueModel(VenueId id)
{
    readonly Dictionary<VenueInteriorIndex, VenueDesign> _designs = [];

    public VenueId Id => id;
    public bool IsOpen { get; set; }
    public VenueCoin Coin { get; set; }
    public int Seats { get; set; }

    public int Milestones => _designs.Count;
    public VenueRank Rank => VenueUtils.RankAfter(Milestones);

    public VenueDesign? DesignOf(VenueInteriorIndex interior) => IsPlaced(interior) ? _designs[interior] : null;
    public bool IsPlaced(VenueInteriorIndex interior) => _designs.ContainsKey(interior);

    /// <summary>Whether the venue's rank is high enough for the design.</summary>
    public bool Opens(VenueInteriorIndex interior, VenueDesign design) => Rank >= VenueDef.Of(id).RankFor(interior, design);

    public void Earn(VenueCoin amount) => Coin = VenueCoin.AddChecked(Coin, amount);

    public bool TryPlace(VenueInteriorIndex interior, VenueDesign design)
    {
        VenueCoin price = VenueDef.Of(id).Price(interior);
        if (IsPlaced(interior) || !Opens(interior, design) || Coin < price) return false;

        Coin -= price;
        SetDesign(interior, design);
        return true;
    }

    public bool TryRestyle(VenueInteriorIndex interior, VenueDesign design)
    {
        if (!IsPlaced(interior) || !Opens(interior, design)) return false;

        SetDesign(interior, design);
        return true;
    }

    public void SetDesign(VenueInteriorIndex interior, VenueDesign design) => _designs[interior] = design;

    public void DebugClearInteriors() => _designs.Clear();
}
