using Lanternloft.GameRules;
using Lanternloft.State;

namespace Lanternloft.Tests.State;

public sealed class PremiumCatModelTests
{
    readonly PremiumCatGatheringModel _gathering = PremiumCatGatheringModel.Newb();

    public PremiumCatModelTests() => _gathering.Start(CatType.Ghost, new(100));

    [Fact]
    public void The_event_ends_with_its_fifth_task()
    {
        var model = PremiumCatEventModel.Newb();
        model.StartEngage(CatType.Ghost);

        for (int task = 0; task < 5; task++)
        {
            Assert.Equal((true, task), (model.IsEngaging(CatType.Ghost, out PremiumCatTaskStage stage), (int)stage));
            model.AdvanceStageOrFinishEvent();
        }
        Assert.False(model.IsEngaging());
    }

    [Theory]
    [InlineData(107, true)]
    [InlineData(108, false)]
    public void A_gathering_lasts_eight_days(ushort today, bool isRunning)
    {
        Assert.Equal(isRunning, _gathering.IsProgressible(new(today)));
        Assert.Equal((isRunning, isRunning), (_gathering.TryGetWithInvalidate(new(today), out _), _gathering.Any()));
    }

    [Fact]
    public void A_gathering_holds_ten_tokens_and_ends_when_the_cat_moves_in()
    {
        using var log = new LogCapture();
        for (int token = 0; token < 11; token++) _gathering.AddToken();
        _gathering.EndIfOwned(CatRepo.Newb(default));

        Assert.Equal(10, (int)_gathering.TokenAmount);
        log.AssertOnly("already full");

        _gathering.EndIfOwned(new(CatModel.New(CatType.Ghost, default)));
        Assert.True(_gathering.None());
    }
}
