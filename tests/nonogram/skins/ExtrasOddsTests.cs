using Lanternloft.GameRules;
using Lanternloft.Nonogram;
using Lanternloft.State;

namespace Lanternloft.Tests.Nonogram;

[Collection(typeof(SharedState))]
public sealed class ExtrasOddsTests
{
    const int Rolls = 6000;

    [Theory]
    [InlineData(false, false, true, "Gold")]
    [InlineData(false, true, false, "Gold Gem Pencil")]
    [InlineData(true, false, false, "Gold RainbowPencil")]
    public void A_shiny_cell_pays_only_what_the_player_can_use(bool ascension, bool gems, bool infinitePencils, string expected)
    {
        var weights = RewardWeights.For(ascension, gems, infinitePencils);
        var paid = Enumerable.Range(0, Rolls).Select(_ => weights.Roll().CurrencyType);

        Assert.Equal(expected, string.Join(' ', paid.Distinct().Order()));
    }

    [Fact]
    public void A_premium_cat_sits_below_the_board_twice_as_often()
    {
        var cats = new CatRepo(CatModel.New(CatType.Normal, default), CatModel.New(CatType.Shark, default));

        Assert.InRange(Enumerable.Range(0, Rolls).Count(_ => NonogramBottomSlot.SampleCat(cats) == CatType.Shark), 3750, 4250);
        Assert.Equal(CatType.Normal, NonogramBottomSlot.SampleCat(new CatRepo()));
    }

    [Fact]
    public void The_feel_trace_counts_whole_milliseconds()
    {
        var trace = new NonogramFeelTrace();
        Assert.Equal(0, trace.Percentile(0.5f));

        foreach (float frameMs in (float[])[16, 17.9f, 40]) trace.Add(frameMs);

        Assert.Equal((17, 40), (trace.Percentile(0.5f), trace.Percentile(0.95f)));
        Assert.Equal((1, 1, 0), (trace.Over(25), trace.Over(33.33f), trace.Over(101)));
    }
}
