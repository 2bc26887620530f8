/*
 * Checks that adding and removing gold clamps the balance and logs a complaint when the amount
 * does not fit.
 */
using Lanternloft.State;

namespace Lanternloft.Tests.State;

public sealed class WalletTests
{
    /// <summary>
    /// The cap is 65,534, but a balance already at 65,535 is left there, not lowered. Adding
    /// int.MaxValue must clamp, not wrap around.
    /// </summary>
    [Theory]
    [InlineData(65_000, 534, 65_534, null)]
    [InlineData(65_000, 535, 65_534, "Past the cap - currency=Gold, value=65000, amount=535")]
    [InlineData(65_535, 1, 65_535, "Past the cap")]
    [InlineData(10, int.MaxValue, 65_534, "Past the cap")]
    [InlineData(10, 0, 10, "Given amount is not positive: Gold")]
    [InlineData(10, -10, 0, null)]
    [InlineData(10, -11, 0, "Given value is bigger than current value: Gold")]
    public void Gold_stays_between_nothing_and_the_cap(ushort held, int change, int after, string? complaint)
    {
        using var log = new LogCapture();
        var wallet = new Wallet(held, gem: 0, hintItem: 0);

        // Zero goes to PlusGold, which refuses it as not positive.
        if (change < 0) wallet.MinusGold(new(-change));
        else wallet.PlusGold(new(change));

        Assert.Equal(after, wallet.Gold.Val);
        if (complaint is null) Assert.Empty(log.Messages);
        else log.AssertOnly(complaint);
    }
}
