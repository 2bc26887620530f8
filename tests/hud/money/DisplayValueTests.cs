using Lanternloft.GameRules;
using Lanternloft.HUD;
using Lanternloft.State;

namespace Lanternloft.Tests.HUD;

[Collection(typeof(SharedState))]
public sealed class DisplayValueTests
{
    [Theory]
    [InlineData(1, 0)]
    [InlineData(2, 0.3)]
    [InlineData(-4, 0.4)]
    [InlineData(900, 0.5)]
    public void Counting_takes_a_time_that_grows_with_the_distance(int amount, double seconds)
    {
        using var frames = new Frames();
        var counter = new DisplayValue(10, max: 1000);
        int heard = 0;
        counter.OnChanged += (_, change) => heard += change;

        counter.TweenBy(amount);
        Assert.Equal(seconds == 0, counter.Value != 10);
        frames.Pass(seconds + 0.02);

        Assert.Equal((10 + amount, amount), (counter.Value, heard));
    }

    [Fact]
    public void What_is_spent_beyond_the_shown_is_taken_from_the_next_increase_unless_it_is_set()
    {
        var counter = new DisplayValue(3, max: 9);

        counter.Change(-5);
        Assert.Equal(0, counter.Value);
        counter.Change(4);
        Assert.Equal(2, counter.Value);

        counter.Change(-7);
        counter.Set(4);
        counter.Inc();
        Assert.Equal(5, counter.Value);
    }

    [Fact]
    public void The_largest_counter_stops_at_its_maximum()
    {
        var counter = new DisplayValue(int.MaxValue, int.MaxValue);
        counter.Inc();
        Assert.Equal(int.MaxValue, counter.Value);
    }

    [Fact]
    public void A_view_is_not_left_behind_when_a_count_to_zero_is_cut_short_by_a_debt()
    {
        using var frames = new Frames();
        var counter = new DisplayValue(50, max: 99);
        int shown = 50;
        counter.OnChanged += (value, _) => shown = value;

        counter.TweenBy(-50);
        frames.Step(5);
        counter.TweenBy(-5);
        frames.Pass(1);

        Assert.Equal(0, shown);
    }

    [Theory]
    [InlineData(CurrencyType.Gold)]
    [InlineData(CurrencyType.Gem)]
    [InlineData(CurrencyType.Pencil)]
    [InlineData(CurrencyType.RainbowPencil)]
    public void However_spending_and_flying_rewards_interleave_the_counter_ends_at_the_stored_amount(CurrencyType currency)
    {
        using var stage = new MoneyStage();
        using IDisposable shown = stage.Hud.Declare(currency.Readout());
        DisplayValue counter = stage.Get<DisplayValues>()[currency];
        var random = new Rng(7);
        int flying = 0;

        for (int turn = 0; turn < 200; turn++)
        {
            int amount = random.Int(1, 30), landing = random.Int(0, flying + 1) / 2;
            if (amount <= stage.Stored(currency) && random.Int(0, 3) > 0) stage.Spend(currency, amount);
            else if (stage.Transactor.ExecuteDebugMoneyPlus(currency, amount)) flying += amount;

            stage.Step(random.Int(0, 4));
            flying -= landing;
            if (turn % 2 == 0) counter.TweenBy(landing);
            else for (int i = 0; i < landing; i++) counter.IncCallback(landing, i);
        }
        counter.TweenBy(flying);
        stage.Pass(1);

        Assert.Equal($"{stage.Stored(currency)}", stage.Reads(currency).Split('/')[0]);
    }

    [Theory]
    [InlineData(CurrencyType.Gold)]
    [InlineData(CurrencyType.Gem)]
    [InlineData(CurrencyType.Pencil)]
    [InlineData(CurrencyType.RainbowPencil)]
    public void What_a_full_purse_turned_away_is_not_counted_even_if_the_player_spends_before_it_lands(CurrencyType currency)
    {
        using var log = new LogCapture();
        using var stage = new MoneyStage();
        DisplayValue counter = stage.Get<DisplayValues>()[currency];
        stage.Transactor.ExecuteDebugMoneyPlus(currency, CurrencyMath.Cap - 10 - stage.Stored(currency));
        counter.Set(stage.Stored(currency));

        stage.Transactor.ExecuteDebugMoneyPlus(currency, 50);
        stage.Spend(currency, 100);
        counter.TweenBy(50);
        stage.Pass(1);

        Assert.Equal((CurrencyMath.Cap - 100, CurrencyMath.Cap - 100), (stage.Stored(currency), counter.Value));
    }

    [Fact]
    public void Infinite_pencils_are_not_counted_down()
    {
        using var stage = new MoneyStage();
        stage.Player.PencilState.StartInfiniteWithRefill(Chrono.Now() + Second._1H);

        stage.Transactor.ExecuteNonogramUnlockLevel(Pencil.One, Chrono.Now());

        Assert.Equal(stage.Stored(CurrencyType.Pencil), stage.Get<DisplayValues>().Pencil.Value);
    }
}
