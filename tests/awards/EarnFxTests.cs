using Lanternloft.Awards;
using Lanternloft.Content;
using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.State;
using Lanternloft.Tests.HUD;

namespace Lanternloft.Tests.Awards;

[Collection(typeof(SharedState))]
public sealed class EarnFxTests : IDisposable
{
    readonly LogCapture _log = new();
    readonly MoneyStage _stage = new();
    readonly List<int> _reached = [];

    EarnFx Fx => _stage.Get<EarnFx>();

    static Template Coin => EarnParticleCatalog.Instance.GoldParticle;

    static Template GainFx => B.TemplateSync(AddressUtils.Of(nameof(MoneyGainFx)))!;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_particle_lands_where_its_moving_target_is_or_was_last_seen(bool isDestroyed)
    {
        Node target = _stage.Root.Content.NewChild("Target");
        SceneObject? particle = null;
        Vector3 landed = default, seen = default;
        Task flight = Fx.PlayAsync(Coin, 1, new(-2, -3), target, 0.2f, (made, _) => particle = made,
            (_, _) => landed = particle!.Node.Position);

        for (int frame = 0; frame < 70; frame++)
        {
            seen = target.Position += new Vector3(0.05f, 0.03f, 0);
            _stage.Step();
        }
        if (isDestroyed) target.SceneObject.Destroy();
        _stage.Finish(flight);
        _stage.Pass(1);

        Assert.InRange(Vector3.Distance(seen, landed), 0, 0.001f);
        Assert.Equal(0, Fx.Root.ChildCount);
    }

    [Fact]
    public void Every_particle_is_counted_once_when_the_layer_goes_in_mid_burst()
    {
        Task flight = Fx.PlayAsync(Coin, 10, default, () => Vector2.One, onParticleReach: (_, index) => _reached.Add(index));
        _stage.StepUntil(() => Fx.Root.ChildCount == 4);

        Fx.Dispose();
        _stage.Finish(flight);

        Assert.Equal(Enumerable.Range(0, 10), _reached.Order());
        Assert.Empty(_log.Messages);
    }

    [Fact]
    public void A_flight_that_fails_is_logged_and_still_counted()
    {
        _stage.Finish(Fx.PlayAsync(Coin, 3, default, () => Vector2.One, 0, FailSecond, (_, index) => _reached.Add(index)));

        Assert.Equal([1, 0, 2], _reached);
        _log.AssertOnly("A bent coin");

        static void FailSecond(SceneObject particle, int index)
        {
            if (index == 1) throw new InvalidOperationException("A bent coin");
        }
    }

    [Theory]
    [InlineData(CurrencyType.Gold, 3)]
    [InlineData(CurrencyType.Gold, 0)]
    [InlineData(CurrencyType.Gem, 2)]
    [InlineData(CurrencyType.Pencil, 100)]
    [InlineData(CurrencyType.RainbowPencil, 2)]
    [InlineData(CurrencyType.StarCandy, 2)]
    public void Earned_money_is_counted_one_by_one_while_its_readout_is_kept_in_sight(CurrencyType currency, int amount)
    {
        _stage.Get<DisplayValues>()[currency].OnChanged += (_, change) =>
        {
            Assert.True(_stage.Bar.ReadoutOf(currency).StandsIn);
            Assert.Equal(currency == CurrencyType.Pencil, _stage.Get<PencilUpdateFlag>().IsPaused);
            _reached.Add(change);
        };

        Task flight = _stage.Get<MoneyEarnFx>().EarnAsync(new Money(currency, amount), default);
        _stage.Pass(amount * 0.14);
        _stage.Finish(flight);
        _stage.Pass(0.6);

        Assert.Equal(Enumerable.Repeat(1, amount), _reached);
        Assert.False(_stage.Bar.ReadoutOf(currency).StandsIn || _stage.Get<PencilUpdateFlag>().IsPaused);
        Assert.Empty(_log.Messages);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 1)]
    [InlineData(10, 8)]
    [InlineData(100, 50)]
    [InlineData(1000, 238)]
    public void A_gain_streams_into_the_counter_which_then_rolls_by_the_whole_sum(int amount, int particles)
    {
        var player = _stage.Get<MoneyGainFxPlayer>();
        player.PlayAsync(GainFx, default, new Gold(amount));
        var mover = player.Root.FindDeep("Mover")!.SceneObject.Get<ParticleSystem>()!;

        _stage.Pass(1.65);
        Assert.Equal((particles, "0"), (mover.Particles.Length, _stage.Reads(CurrencyType.Gold)));

        _stage.StepUntil(() => mover.Particles is [] or [{ TimeLeft: < 0.02f }, ..]);
        Vector2 counter = mover.Node.ToLocal(_stage.Bar.ReadoutOf(CurrencyType.Gold).Widget.Attractor.Position).AsVector2();
        if (particles > 0) Assert.InRange(Vector2.Distance(counter, mover.Particles[0].Position), 0, 60);

        _stage.Pass(2);
        Assert.Equal(amount, _stage.Get<DisplayValues>().Gold.Value);
        Assert.False(mover.IsAlive() || _stage.Bar.ReadoutOf(CurrencyType.Gold).StandsIn);
    }

    [Fact]
    public void A_gain_of_a_currency_without_a_picture_is_logged_and_still_counted()
    {
        int before = _stage.Get<DisplayValues>().Gem.Value;

        _stage.Get<MoneyGainFxPlayer>().PlayAsync(GainFx, default, new Money(CurrencyType.Gem, 5));
        _stage.Pass(0.1);

        Assert.Equal(before + 5, _stage.Get<DisplayValues>().Gem.Value);
        _log.AssertOnly("currencyType");
    }

    [Fact]
    public void Money_whose_flight_cannot_begin_is_still_counted()
    {
        DisplayValue counter = _stage.Get<DisplayValues>()[CurrencyType.StarCandy];
        int before = counter.Value;

        Fx.Dispose();
        _stage.Step();
        _stage.Get<MoneyEarnFx>().EarnAsync(new StarCandy(2), default).Forget();
        _stage.Pass(0.1);

        Assert.Equal(before + 2, counter.Value);
    }

    [Fact]
    public void Spending_while_money_is_in_the_air_leaves_the_counter_at_the_stored_balance()
    {
        _stage.Transactor.ExecuteDebugMoneyPlus(CurrencyType.Gold, 112);
        _stage.Get<MoneyGainFxPlayer>().PlayAsync(GainFx, default, new Gold(100));
        _stage.Get<MoneyEarnFx>().EarnAsync(new Gold(12), default).Forget();

        for (int i = 0; i < 10; i++)
        {
            _stage.Spend(CurrencyType.Gold, 7);
            _stage.Pass(0.3);
        }
        _stage.Pass(1);

        Assert.Equal((42, 42), (_stage.Stored(CurrencyType.Gold), _stage.Get<DisplayValues>().Gold.Value));
    }

    public void Dispose()
    {
        _stage.Dispose();
        _log.Dispose();
    }
}
