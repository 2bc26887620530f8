using Lanternloft.GameRules;
using Lanternloft.State;
using static Lanternloft.GameRules.IAPProductType;

namespace Lanternloft.Tests.State;

[Collection(typeof(SharedState))]
public sealed class IAPApplierTests
{
    readonly UserData _player = UserData.Newb(Chrono.Now());

    [Theory]
    [InlineData(PencilT3, 2, 500, 2)]
    [InlineData(PencilT3, 1, 250, 1)]
    [InlineData(RemoveBannerAds, 2, 80, 2)]
    public void A_purchase_is_granted_once_in_one_list_or_in_two(IAPProductType product, uint secondId, int pencils, int records)
    {
        Assert.Equal(pencils, Grant((product, 1), (product, secondId)).Pencil.Value);
        Assert.Equal(default, Grant((product, secondId)));
        Assert.Equal(18 + pencils, _player.PencilState.Pencil.Value);
        Assert.Equal(records, _player.IAPHistory.Count);
    }

    [Fact]
    public void An_unknown_product_costs_the_others_nothing()
    {
        using var log = new LogCapture();
        Grant((PiggyBank_Half, 1), ((IAPProductType)99, 2), (RemoveBannerAds, 3));

        log.AssertOnly("unknown product");
        Assert.Equal([PiggyBank_Half, RemoveBannerAds], _player.IAPHistory.Select(purchase => purchase.ProductType));
        Assert.Equal(50, _player.Statistics.GoldEarn.Val);
        Assert.True(_player.HasPurchase_RemoveAds() && _player.TowerSkinInven.Has(TowerSkinKey.Sunset));
    }

    [Fact]
    public void Infinite_pencils_add_up_within_a_grant_and_never_shorten_those_that_run()
    {
        Assert.Equal(2 * 86460, Grant((InfinitePencil, 1), (InfinitePencil, 2)).InfinitePencilDuration.Val);
        StandardTime? end = _player.PencilState.InfiniteExpire;

        Grant((InfinitePencil, 3));
        Assert.Equal(end, _player.PencilState.InfiniteExpire);
    }

    [Fact]
    public void Of_two_premium_cats_the_first_begins_its_event()
    {
        Grant((PremiumCat_Shark, 1), (PremiumCat_Holiday, 2));

        Assert.True(_player.CatRepo.Has(CatType.Shark));
        Assert.True(_player.PremiumCatEvent.IsEngaging(CatType.Holiday, out _));
    }

    IAPReward Grant(params (IAPProductType Product, uint Id)[] purchases) => IAPApplier.ApplyRewardAndAddToIAPHistory(
        [.. purchases.Select(each => new IAPModel(each.Product, (IAPTransactionId)each.Id))], _player);
}
