using Lanternloft.Services;
using Lanternloft.State;

namespace Lanternloft.Tests.Nonogram;

[Collection(typeof(SharedState))]
public sealed class PlayAnalyticsTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_won_play_is_reported_but_a_testers_milestones_are_not(bool isTester)
    {
        using var folder = new TempFolder();
        using var stage = new HomeStage();
        using var spy = new AnalyticsSpy();
        AttributionManager.Service = new AnalyticsFile(folder["attribution"]);
        using var restore = new Undo(() => AttributionManager.Service = null);
        if (isTester) CandyCheck.SetCachedState(CandyCheck.State.State4);

        stage.StartPuzzle().Ctx.Fill();
        stage.StepUntil(() => stage.Get<Wallet>().Gold.Val > 0);

        Assert.Collection(spy.Starting("NonogramGame_"),
            line => Assert.Matches(@"^NonogramGame_LevelStart: LD=0, LG=0, LI=3, G=0, P=\d+, MC=0$", line),
            line => Assert.Matches(@"^NonogramGame_LevelComplete: LD=0, LG=0, LI=3, SC=3, LevelPlayTime=.+, SLH=0, G=[1-9]",
                line));
        string attributed = File.ReadAllText(folder["attribution"]);
        Assert.Contains("NonogramGame_LevelComplete", attributed);
        Assert.Equal(!isTester, attributed.Contains("game_level_achieved"));
        Assert.Equal(!isTester, attributed.Contains("\"value\":-1,\"resource_type\":\"ENERGY\""));
    }
}
