using Lanternloft.GameRules;
using Lanternloft.Nonogram;

namespace Lanternloft.Tests.GameRules;

public class ModeTests
{
    [Theory]
    [InlineData(0, new[] { 10, 11, 12f }, 3)]
    [InlineData(0, new[] { 10, 11, 11.5f }, 2)]
    [InlineData(3, new[] { 0, 4, 8, 12, 16f }, 3)]
    [InlineData(3, new[] { 5, 5, 5, 5, 5f }, 2)]
    [InlineData(2, new[] { 5, 5, 5, 5, 5, 5, 5f }, 1)]
    [InlineData(200, new float[0], 3)]
    public void Only_bursts_of_mistakes_cost_stars_and_never_the_last(byte payload, float[] mistakeTimes, int starsLeft)
    {
        var mode = new NonogramModeModel_Standard(payload);
        int before = mode.StarCount;

        int spent = mistakeTimes.Count(time => mode.Charge(time) == MistakeCost.Spent);

        Assert.Equal((starsLeft, before - starsLeft), (mode.Payload, spent));
    }

    [Fact]
    public void A_penalty_drains_away()
    {
        var stars = new StarModel(3);
        stars.Punch(10);

        Assert.Equal(
            [0.6f, 0.8f, 1, 1],
            new[] { 10, 11.5f, 13, 99 }.Select(time => MathF.Round(stars.CalculateProgress(time), 3)));
    }

    [Theory]
    [InlineData(AscensionLane.NormalG2, null, false, "Spent Spent Spent Failed None")]
    [InlineData(AscensionLane.HardG3, (byte)9, false, "Spent Spent Failed None None")]
    [InlineData(AscensionLane.NormalG1, (byte)2, true, "Spent Spared Spent Spent Spent")]
    public void Each_mistake_of_a_graded_play_costs_a_heart(AscensionLane lane, byte? hearts, bool spared, string costs)
    {
        var mode = new NonogramModeModel_Ascension(lane, hearts, null, spared);

        Assert.Equal(costs, string.Join(' ', Enumerable.Range(0, 5).Select(_ => mode.Charge())));
    }

    [Theory]
    [InlineData(1, 3, true)]
    [InlineData(4, 4, false)]
    public void Continuing_gives_more_time_and_at_least_three_hearts(byte hearts, int heartsAfter, bool heartsAdded)
    {
        var mode = new NonogramModeModel_Ascension(AscensionLane.NormalG1, hearts, null, spared: false);
        Assert.True(mode.FailOnTimeUp());
        Assert.False(mode.FailOnTimeUp());

        Assert.Equal((heartsAdded, true), mode.Continue());
        Assert.Equal((heartsAfter, (Second)150, false), ((int)mode.Hearts, mode.TimeLimit!.Value, mode.Failing));
    }

    [Fact]
    public void A_resumed_play_keeps_the_time_that_was_added_to_it() => Assert.Equal(
        (Second)150,
        new NonogramModeModel_Ascension(AscensionLane.NormalG1, hearts: 2, (Second)150, spared: false).TimeLimit);

    [Theory]
    [InlineData(null, 0)]
    [InlineData(150, 40)]
    public void The_time_of_an_attempt_without_a_limit_is_not_held_against_a_play_that_has_one(int? limit, float resumed)
    {
        Second? timeLimit = limit is { } seconds ? (Second)seconds : null;
        var left = new GameSnapshot(Boards.Cells("O".PadRight(100, '_')), 2, new(40, timeLimit), default);
        var mode = new NonogramModeModel_Ascension(AscensionLane.NormalG1, hearts: 2, timeLimit, spared: false);

        Assert.Equal(resumed, NonogramActivityProvider.ResumedElapsed(left, mode));
    }

    [Fact]
    public void A_play_without_hearts_cannot_be_charged()
    {
        using var log = new LogCapture();

        Assert.Equal(MistakeCost.None, new NonogramModeModel_Ascension(AscensionLane.NormalG1, 0, null, spared: false).Charge());
        log.AssertOnly("no hearts left");
    }

    [Fact]
    public void The_timer_counts_only_while_nothing_holds_it_and_skips_the_frame_after_a_pause()
    {
        var timer = new NonogramTimer(bankedSeconds: 100);

        Assert.Equal(0, CountedOfThreeFrames(() => { }));
        Assert.Equal(2, CountedOfThreeFrames(timer.Start));
        Assert.Equal(3, CountedOfThreeFrames(() => timer.SetAdState(false)));
        Assert.Equal(0, CountedOfThreeFrames(() => timer.SetAppBgState(true)));
        Assert.Equal(0, CountedOfThreeFrames(() => timer.SetAppBgState(true)));
        Assert.Equal(0, CountedOfThreeFrames(() => timer.SetPause()));
        Assert.Equal(0, CountedOfThreeFrames(() => timer.SetAppBgState(false)));
        Assert.Equal(2, CountedOfThreeFrames(() => timer.UnsetPause()));
        Assert.Equal(0, CountedOfThreeFrames(() => timer.SetAdState(true)));
        Assert.Equal(2, CountedOfThreeFrames(() => timer.SetAdState(false)));
        Assert.Equal(0, CountedOfThreeFrames(timer.Stop));
        Assert.True(timer.IsRemaining((Second)109));
        Assert.False(timer.IsRemaining((Second)108));

        float CountedOfThreeFrames(Action change)
        {
            float before = timer.CalcElapsed();
            change();
            for (int frame = 0; frame < 3; frame++) timer.Tick(1);
            return timer.CalcElapsed() - before;
        }
    }
}
