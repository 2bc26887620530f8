using Lanternloft.GameRules;

namespace Lanternloft.Tests.GameRules;

public class CurrencyTests
{
    [Theory]
    [InlineData(60000, 5534, 65534, false)]
    [InlineData(60000, 5535, 65534, true)]
    [InlineData(65535, 1, 65535, true)]
    [InlineData(1, int.MaxValue, 65534, true)]
    public void A_checked_sum_stops_at_the_cap(int a, int b, int sum, bool isLogged)
    {
        using var log = new LogCapture();

        Assert.Equal(new Pencil(sum), Pencil.AddChecked(new(a), new(b)));
        Assert.Equal(isLogged, log.Messages.Any(message => message.EndsWith($"Past the cap - a={a}, b={b}")));
    }

    [Fact]
    public void A_checked_difference_stops_at_zero()
    {
        using var log = new LogCapture();

        Assert.Equal(RainbowPencil.Zero, RainbowPencil.SubChecked(new(3), new(3)));
        Assert.Equal(RainbowPencil.Zero, RainbowPencil.SubChecked(new(2), new(3)));
        log.AssertOnly("Below zero - a=2, b=3");
    }

    [Fact]
    public void Plain_arithmetic_has_no_cap_and_no_floor()
    {
        var filberts = new Filbert(1);
        filberts--;

        Assert.True(filberts.E0);
        Assert.Equal(new Gold(65544), new Gold(65534) + new Gold(5) * 2);
        Assert.True(Gem.Zero - Gem.One < Gem.Zero);
    }

    [Fact]
    public void Money_remembers_its_kind()
    {
        Assert.True(((Money)new RainbowPencil(2)).IsRainbowPencil(out RainbowPencil rainbow));
        Assert.Equal(2, rainbow.Val);
        Assert.False(((Money)new Pencil(2)).IsRainbowPencil(out rainbow));
        Assert.Equal(0, rainbow.Val);
    }
}
