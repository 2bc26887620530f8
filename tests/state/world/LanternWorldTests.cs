using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Tests.State;

public sealed class LanternWorldTests
{
    readonly LanternWorldModel _world = LanternWorldModel.Newb();

    [Fact]
    public void A_venue_is_paid_for_once()
    {
        Assert.False(_world.TryOpen(VenueId.Cafe, new(4)));
        _world.Earn(new(10));

        Assert.Equal([true, false], [_world.TryOpen(VenueId.Cafe, new(4)), _world.TryOpen(VenueId.Cafe, new(4))]);
        Assert.Equal(6, _world.StarCandy.Val);
    }

    [Fact]
    public void The_third_design_needs_a_rank_and_restyling_is_free()
    {
        VenueModel cafe = _world.Venue(VenueId.Cafe);
        const VenueInteriorIndex First = VenueInteriorIndex.First;
        Assert.False(cafe.TryPlace(First, VenueDesign.A));
        cafe.Earn(VenueDef.Of(cafe.Id).Price(First));

        Assert.False(cafe.TryRestyle(First, VenueDesign.A) || cafe.TryPlace(First, VenueDesign.C));
        Assert.True(cafe.TryPlace(First, VenueDesign.A) && cafe.TryRestyle(First, VenueDesign.C));
        Assert.Equal((0, VenueDesign.C), (cafe.Coin.Val, cafe.DesignOf(First)!.Value));
    }

    [Fact]
    public void A_cat_is_out_at_one_venue_until_it_comes_home()
    {
        _world.GoOut(CatType.Rock, new((VenueId)1, default));
        _world.GoOut(CatType.Rock, new(VenueId.Cafe, default));
        Assert.Equal((0, 1, true), (_world.CountAt((VenueId)1), _world.CountAt(VenueId.Cafe), _world.Out[CatType.Rock]));

        _world.ComeHome(CatType.Rock);
        Assert.False(_world.Out.Any() || _world.IsOutAt(CatType.Rock, VenueId.Cafe));
    }
}
