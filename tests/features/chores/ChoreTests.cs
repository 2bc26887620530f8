using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Tower;
using Lanternloft.Trials;
using Lanternloft.UI;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class ChoreTests
{
    [Theory]
    [InlineData(ChoreType.CollectThings, 0, 1, 1)]
    [InlineData(ChoreType.CollectThings, 0, 3, 2)]
    [InlineData(ChoreType.CollectThings, 0, 8, 5)]
    [InlineData(ChoreType.CollectThings, 4, 8, 4)]
    [InlineData(ChoreType.CleanRoom, 0, 3, 5)]
    public void A_search_grows_with_the_tower_but_never_asks_for_nothing(ChoreType type, int subKey, int cats, int items)
    {
        var repo = new CatRepo(CatUtils.RegularsOrdered.Take(cats).Select(cat => CatModel.New(cat, default)));

        Assert.Equal(items, ChoreGameSampler.Of(Tables.Chore[type, subKey], CatType.Normal, repo).Requirement);
    }

    [Fact]
    public void The_first_chore_is_due_half_an_hour_after_the_third_cat()
    {
        using var clock = new FixedClock();
        using HomeStage stage = TowerPlay.Home("TutorialDone true; Cat Rock Zero");
        Assert.False(stage.Player.ChoreSchedule.IsBootstrapped());

        stage.Get<ITransactor>().ExecuteCatMovein(CatType.Nerd);
        stage.Step(2);

        Assert.Equal(Chrono.Now().AddSec(1800), stage.Player.ChoreSchedule.StartTime);
    }

    [Theory]
    [InlineData(7, 9, 0)]
    [InlineData(8, 9, 3)]
    public void Reward_and_next_time_are_fixed_at_the_start(int pencils, int pencilsAfter, int goldAfter)
    {
        using var clock = new FixedClock();
        using HomeStage stage = TowerPlay.Home($"StoryAt 9; PencilAt {pencils}");
        StandardTime start = Chrono.Now();

        Task<bool> chore = Start(stage, ChoreType.CleanRoom);
        stage.Get<ITransactor>().Execute(TransactionType.ChoreComplete, new PencilPlusCommand(Pencil.One));
        clock.Advance(180);
        stage.TapUntil(() => chore.IsCompleted, "FinishButton", "ChoreItem");

        Assert.True(stage.Finish(chore));
        Assert.Equal((pencilsAfter, goldAfter), (stage.Player.PencilState.Pencil.Value, stage.Player.Wallet.Gold.Val));
        Assert.Equal(start.AddSec(1800), stage.Player.ChoreSchedule.StartTime);
    }

    [Theory]
    [InlineData(ChoreType.CleanRoom)]
    [InlineData(ChoreType.CollectThings)]
    public void A_chore_that_is_left_takes_its_things_along_and_stays_due(ChoreType type)
    {
        using HomeStage stage = TowerPlay.Home("StoryAt 9");
        StandardTime due = stage.Player.ChoreSchedule.StartTime;
        Task<bool> chore = Start(stage, type);
        stage.Walk("see ChoreItem");
        Texture picture = stage.Get<TowerActor>().SelectMany(box => box.Node).First(node => node.Name == "ChoreItem")
            .SceneObject.Get<SpriteRenderer>()!.Sprite!.Texture;

        SubmitHandlerUtils.SubmitNearest(Scenes.Find<ChoreGameActivity>()!);
        stage.Walk("+1 see ChoreItem", "key Escape", "gone ChoreItem");

        Assert.False(stage.Finish(chore));
        Assert.Equal(type == ChoreType.CollectThings, picture.IsDestroyed);
        Assert.Equal(due, stage.Player.ChoreSchedule.StartTime);
    }

    [Fact]
    public void Escape_after_the_last_thing_does_not_cost_the_reward()
    {
        using HomeStage stage = TowerPlay.Home("StoryAt 9; PencilAt 8");
        Task<bool> chore = Start(stage, ChoreType.CleanRoom);
        stage.Walk("see ChoreItem");
        stage.TapUntil(() => !TowerPlay.IsThere("ChoreItem"), "ChoreItem");

        stage.Walk("key Escape");

        Assert.True(stage.Finish(chore));
        Assert.Equal(GameConfig.Chore_Reward_Gold, stage.Player.Wallet.Gold);
    }

    [Fact]
    public void Furniture_hides_a_part_of_a_lost_thing_but_never_most_of_it()
    {
        using HomeStage stage = TowerPlay.Home("TutorialDone true; AllCollected");

        double[] seen = [.. HiddenThingsTrial.Measure(stage.Get<TowerActor>()).Select(thing => thing.Seen)];

        Assert.InRange(seen.Min(), HiddenThingsTrial.LeastSeen, 0.7);
        Assert.Equal(1, seen.Max());
    }

    [Fact]
    public void A_chore_cannot_get_stuck() =>
        new FlowBreaker(stage => Start(stage, ChoreType.CleanRoom), "FinishButton", "ChoreItem") { WithTower = true }.Run();

    static Task<bool> Start(HomeStage stage, ChoreType type) => stage.Get<IChoreRunner>()
        .RunAsync(ChoreGameSampler.Of(Tables.Chore[type, 0], CatType.Normal, stage.Get<CatRepo>()));
}
