/*
 * Checks how pencils are spent, refilled over time and made infinite, always with explicit times
 * and no clock. The expected values rest on a maximum of 8 for refills and 900 seconds per pencil.
 * One stored checkpoint serves as the next refill time or, in infinite mode, as the expiry.
 */
using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Tests.State;

public sealed class PencilStateTests
{
    static readonly StandardTime _now = new(100_000);

    [Fact]
    public void Spending_below_the_maximum_starts_one_refill()
    {
        // A new state holds 18, so spending 10 leaves exactly the maximum and no refill runs. The
        // next spend starts it; the one 500 seconds later does not restart it. Three missing
        // pencils take 3 × 900 = 2700 seconds.
        var pencils = PencilState.Newb();
        pencils.Spend(new(10), _now);
        Assert.False(pencils.TryGetTimeToBeFulfilled(out _));

        pencils.Spend(Pencil.One, _now);
        pencils.Spend(Pencil.Two, _now.AddSec(500));

        Assert.True(pencils.TryGetTimeToBeFulfilled(out StandardTime full));
        Assert.Equal((5, _now.AddSec(900), _now.AddSec(2700)), (pencils.Pencil.Value, pencils.NextFillTime!.Value, full));
    }

    /// <summary>
    /// A pencil arrives only once its time has passed: at 900 seconds overdue the second is due at
    /// that very moment and not yet added. At the maximum the checkpoint becomes null.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(100, 1, 800)]
    [InlineData(900, 1, 0)]
    [InlineData(1_000_000, 3, null)]
    public void Pencils_that_are_due_arrive_up_to_the_maximum(int overdueSeconds, int added, int? nextInSeconds)
    {
        var pencils = new PencilState(new(5), _now, infinite: false);
        StandardTime later = _now.AddSec(overdueSeconds);

        Assert.Equal(added, pencils.Update(later).Value);
        Assert.Equal((5 + added, nextInSeconds), (pencils.Pencil.Value, (pencils.NextFillTime - later)?.Val));
    }

    /// <summary>
    /// Without a checkpoint a count below 8 is raised to 8, and infinite mode is dropped; at 10 the
    /// needless checkpoint goes.
    /// </summary>
    [Theory]
    [InlineData(3, false, false, 8)]
    [InlineData(10, true, false, 10)]
    [InlineData(5, false, true, 8)]
    public void A_state_that_could_not_refill_is_made_sound(int stored, bool hasCheckpoint, bool infinite, int count)
    {
        var pencils = new PencilState(new(stored), hasCheckpoint ? _now : null, infinite);

        Assert.Equal((count, null, null), (pencils.Pencil.Value, pencils.NextFillTime, pencils.InfiniteExpire));
    }

    [Fact]
    public void Infinite_pencils_pay_for_everything_until_they_end()
    {
        var pencils = new PencilState(Pencil.Zero, _now, infinite: false);
        pencils.StartInfiniteWithRefill(_now.AddSec(60));

        pencils.Spend(new(5), _now);
        pencils.Update(_now.AddSec(59));
        Assert.Equal(Affordability.Infinite, pencils.CheckAffordable(new(99)));
        Assert.Equal(Affordability.Infinite, AscensionState.Newb().CheckAffordable(RainbowPencil.One, pencils));

        pencils.Update(_now.AddSec(60));
        // Affording 8 but not 9 pins the count at 8: the refill happened and the spending of 5
        // cost nothing.
        Assert.Equal(Affordability.Holdings, pencils.CheckAffordable(new(8)));
        Assert.Equal(Affordability.Short, pencils.CheckAffordable(new(9)));
    }

    [Fact]
    public void Clearing_ends_infinite_pencils_and_starts_the_refill_anew()
    {
        var pencils = new PencilState(new(8), _now.AddSec(60), infinite: true);

        pencils.ClearAndReschedule(_now);

        Assert.Equal((0, _now.AddSec(900), false), (pencils.Pencil.Value, pencils.NextFillTime, pencils.IsInfinite()));
    }

    [Theory]
    [InlineData(2, Affordability.Holdings)]
    [InlineData(3, Affordability.Short)]
    public void Rainbow_pencils_pay_for_as_many_as_are_held(int toll, Affordability answer)
    {
        var ascension = AscensionState.Newb();
        ascension.PlusRainbowPencil(new(2));

        // The 18 ordinary pencils of the new state do not help to pay a toll of 3.
        Assert.Equal(answer, ascension.CheckAffordable(new(toll), PencilState.Newb()));
    }
}
