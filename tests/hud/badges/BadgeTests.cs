using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.State;
using Lanternloft.UI;

namespace Lanternloft.Tests.HUD;

[Collection(typeof(SharedState))]
public sealed class BadgeTests : IDisposable
{
    const BadgeKey Shop = BadgeKey.GiftShop;

    readonly MoneyStage _stage = new();
    readonly SceneObject _button = new("Button");
    readonly SceneObject _dot;
    int _asked;

    public BadgeTests() => _dot = new("Dot", _button.Node);

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void A_rule_is_asked_only_when_its_dot_is_shown_and_what_it_depends_on_has_changed()
    {
        BindRich(_stage.Get<Badges>());
        _stage.Transactor.ExecuteDebugMoneyPlus(CurrencyType.Gem, 1);
        Assert.Equal((false, 1), (_dot.ActiveSelf, _asked));

        Earn();
        Assert.Equal((true, 2), (_dot.ActiveSelf, _asked));

        _button.SetActive(false);
        Spend();
        Assert.Equal(2, _asked);
        _button.SetActive(true);
        Assert.False(_dot.ActiveSelf);
    }

    [Fact]
    public void Commands_outside_a_transaction_are_followed_once_in_the_next_frame_and_an_invalidation_at_once()
    {
        Badges badges = BindRich(_stage.Get<Badges>());
        _stage.Player.Wallet.SetGold(new(1));
        _stage.Transactor.Notifier.InvokeCommand(new GoldPlusCommand(new(1)));
        _stage.Transactor.Notifier.InvokeCommand(new GoldPlusCommand(new(1)));
        _stage.Step(2);
        Assert.Equal((true, 2), (_dot.ActiveSelf, _asked));

        _stage.Player.Wallet.SetGold(new(0));
        badges.Invalidate(Shop);
        Assert.False(_dot.ActiveSelf);
    }

    [Fact]
    public void A_held_dot_keeps_its_look_and_a_dark_one_hides_until_they_are_let_go()
    {
        Badges badges = BindRich(_stage.Get<Badges>());
        using (badges.Hold(Shop))
        {
            Earn();
            Assert.Equal((false, true), (_dot.ActiveSelf, badges.Get(Shop)));
        }
        Assert.True(_dot.ActiveSelf);

        using (badges.HoldDark(Shop)) Assert.False(_dot.ActiveSelf);
        Assert.True(_dot.ActiveSelf);
    }

    [Fact]
    public void Checking_finds_and_mends_a_rule_that_lacks_a_dependency()
    {
        using var log = new LogCapture();
        var badges = new Badges(_stage.Transactor, verify: true);
        badges.Register(Shop, () => _stage.Player.Wallet.Gold.Val > 0, [CommandType.GoldMinus]);
        badges.Bind(Shop, _dot);

        Earn();

        Assert.True(_dot.ActiveSelf);
        log.AssertOnly("badge stale - key=GiftShop, cached=False, transaction=DebugMoneyPlus");
    }

    [Fact]
    public void A_new_rosette_dots_both_badges_and_each_is_consumed_by_itself()
    {
        var news = _stage.Get<NotiBadgeMgr>();
        SceneObject profile = AddNotiBadge(NotiBadgeKey.AscensionRosette());
        Assert.False(HasDot(profile));

        news.Mark(NotiBadgeKey.AscensionRosette());
        SceneObject collection = AddNotiBadge(NotiBadgeKey.AscensionRosetteCollection());
        profile.SetActive(false);
        profile.SetActive(true);
        Assert.True(HasDot(profile) && HasDot(collection));

        Assert.True(news.Consume(NotiBadgeKey.AscensionRosette()));
        Assert.False(news.Consume(NotiBadgeKey.AscensionRosette()));
        Assert.Equal((false, true), (HasDot(profile), HasDot(collection)));

        collection.Get<Clickable>()!.ProxyClick();
        Assert.False(HasDot(collection) || news.Check(NotiBadgeKey.AscensionRosetteCollection()));
    }

    Badges BindRich(Badges badges)
    {
        badges.Register(
            Shop, () => ++_asked > 0 && _stage.Player.Wallet.Gold.Val > 0,
            [CommandType.GoldPlus], [TransactionType.WalletMoneyMinus]);
        badges.Bind(Shop, _dot);
        return badges;
    }

    void Earn() => _stage.Transactor.ExecuteDebugMoneyPlus(CurrencyType.Gold, 1);

    void Spend() => _stage.Transactor.ExecuteWalletMoneyMinus(new Gold(1));

    SceneObject AddNotiBadge(NotiBadgeKey key)
    {
        var owner = new SceneObject("Badge", _stage.Root.PanelRoot, rect: true, active: false);
        var button = owner.Add<Clickable>();
        _stage.Scopes.Home.Inject(owner.Add<NotiBadge>(badge =>
        {
            (badge.KeySource, badge.KeySourceGroup) = (NotiBadgeKeySource.SerializedGroup, key.Group);
            badge.ConsumeOnClick = button;
        }));
        owner.SetActive(true);
        return owner;
    }

    bool HasDot(SceneObject badge)
    {
        _stage.Step(2);
        return badge.GetDown<UIGraphic>(Search.Active) is not null;
    }
}
