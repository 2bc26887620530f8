using Lanternloft.App;
using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.State;

namespace Lanternloft.Tests.App;

[Collection(typeof(SharedState))]
public sealed class BadgeCatalogTests : IDisposable
{
    readonly LogCapture _log = new();
    readonly HomeStage _stage = new();
    readonly Badges _badges;

    public BadgeCatalogTests() =>
        BadgeCatalog.Register(
            _badges = new(Transactor, verify: true), _stage.Get<UserState>(), _stage.Get<HomeStore>(),
            _stage.Get<PremiumCatEventProvider>());

    ITransactor Transactor => _stage.Get<ITransactor>();

    public void Dispose()
    {
        _stage.Dispose();
        _log.Dispose();
        Assert.DoesNotContain(_log.Messages, message => message.StartsWith("badge stale"));
    }

    [Theory]
    [InlineData(0, 0, 0, 60, true)]
    [InlineData(1, 40, 1, -60, true)]
    [InlineData(1, 39, 1, -60, false)]
    [InlineData(1, 40, 0, -60, false)]
    [InlineData(1, 40, 1, 60, false)]
    [InlineData(1, 40, 1, 86400, true)]   // set by a clock that ran ahead
    public void The_gift_shop_calls_until_the_first_gift_and_then_when_new_stock_can_be_paid(
        ushort given, int gold, int puzzles, int restockInSeconds, bool shows)
    {
        _stage.Player.Statistics.GiftGave = given;
        _stage.Player.Wallet.SetGold(new(gold));
        _stage.Get<HomeStore>().NonogramGameStartCount = puzzles;
        _stage.Get<UserPref>().GiftRestockTime.Value = Chrono.Now() + new Second(restockInSeconds);
        Assert.Equal(shows, _badges.Get(BadgeKey.GiftShop));
    }

    [Fact]
    public void Dots_go_out_when_what_waited_has_been_taken()
    {
        _stage.Get<HomeStore>().CommunityVisitRewardActive = true;
        BadgeKey[] keys = [BadgeKey.DevLetter, BadgeKey.CommunityVisitReward, BadgeKey.NonogramGallery];
        _stage.Player.NonogramThemeRewards.Set(default);
        Assert.All(keys, key => Assert.True(_badges.Get(key)));

        Transactor.ExecuteDevLetterReward();
        Transactor.ExecuteVisitCommunityReward();
        Transactor.ExecuteNonogramThemeRewardClaim(default, new(10));
        Assert.All(keys, key => Assert.False(_badges.Get(key)));
    }

    [Fact]
    public void The_night_board_always_calls_and_a_marked_look_does()
    {
        Assert.Equal((true, false), (_badges.Get(BadgeKey.NonogramSkin), _badges.Get(BadgeKey.TowerSkin)));
        _stage.Get<UserPref>().TowerSkinNotiBadgeState.On(TowerSkinKey.Night);
        Transactor.ExecuteDebugMoneyPlus(CurrencyType.Gold, 1);
        Assert.True(_badges.Get(BadgeKey.TowerSkin));
    }
}
