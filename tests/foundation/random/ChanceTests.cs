/*
 * Checks the random helpers by the set of outcomes they produce instead of their frequencies.
 * OutcomesOf repeats a draw and returns the distinct results sorted, so one comparison shows both
 * that each possible outcome occurs and that no other does.
 */
namespace Lanternloft.Tests.Foundation;

/// <summary>With this many draws, a possible outcome is missed less often than once in 10^70 runs.</summary>
[Collection(typeof(SharedState))]
public sealed class ChanceTests
{
    const int Draws = 1000;

    [Fact]
    public void Whatever_has_a_weight_is_drawn_and_nothing_else()
    {
        Assert.Equal([2], OutcomesOf(() => Prob.SampleDiscrete(0, 0, 5, 0, 0, 0, 0)));
        // The given total of 10 exceeds the weights' sum of 5. The unclaimed half falls to index
        // 6, one past the six weights.
        Assert.Equal([2, 6], OutcomesOf(() => Prob.SampleDiscreteHinted(10, 0, 0, 5, 0, 0, 0)));
        Assert.Equal([0, 2], OutcomesOf(() => (int)Sampler.FromWeights([1, 0, 1])));
        // Bits 1 and 4 are set in 0b10010; an empty field answers -1.
        Assert.Equal([1, 4], OutcomesOf(() => new BitField32(0b10010).Random()));
        Assert.Equal([-1], OutcomesOf(() => default(BitField64).Random()));
        Assert.Equal([(false, true)], OutcomesOf(() => (Prob.TestChance01(0), Prob.TestChance01(1))));
    }

    [Fact]
    public void Without_any_weight_there_is_no_answer()
    {
        Assert.Throws<InvalidOperationException>(() => Sampler.FromWeights([0, 0]));
        Assert.Throws<InvalidOperationException>(() => Prob.SampleDiscrete(5, []));
    }

    [Fact]
    public void Shuffles_reach_every_order()
    {
        Assert.Equal(["012", "021", "102", "120", "201", "210"], OutcomesOf(() => string.Concat(Sampler.ShuffledRange(3))));
        Assert.Equal(["abc", "bac", "cba"], OutcomesOf(() =>
        {
            List<char> letters = [.. "abc"];
            // Only the first place is shuffled: a swaps with itself, b or c, which gives three
            // orders, not six.
            letters.ShuffleInplaceUpTo(1);
            return string.Concat(letters);
        }));
    }

    static T[] OutcomesOf<T>(Func<T> draw) => [.. Enumerable.Range(0, Draws).Select(_ => draw()).Distinct().Order()];
}
