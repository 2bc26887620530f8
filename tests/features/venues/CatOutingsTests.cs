using Lanternloft.Features;
using Lanternloft.GameRules;
using Lanternloft.State;
using Lanternloft.Tests.Tower;
using Lanternloft.Tower;

namespace Lanternloft.Tests.Features;

[Collection(typeof(SharedState))]
public sealed class CatOutingsTests
{
    [Fact]
    public void Guests_are_due_only_in_an_open_world_and_wait_while_cats_are_hidden()
    {
        using HomeStage stage = TowerPlay.Home(Cafe.WorldReached);
        LanternWorldModel world = stage.Player.LanternWorld;
        stage.CafeModel.Seats = 6;
        Assert.Null(world.NextGuestsAt);

        Cafe.SwitchWorldOn();
        stage.Step();
        Assert.InRange(SecondsUntil(world.NextGuestsAt), 29, 60);

        world.NextGuestsAt = Chrono.Now();
        using (stage.Get<CatActorHideFlag>().Hide())
        {
            stage.Step(5);
            Assert.True(world.Out.None());
        }
        stage.StepUntil(() => world.Out.Any());
        Assert.InRange(world.Out.Count, 1, 3);
        Assert.InRange(SecondsUntil(world.NextGuestsAt), 179, 480);
        Assert.InRange(SecondsUntil(world.OutingOf(world.Out.Random()).Until), 239, 600);

        CatMask needed = new(world.Out.Random());
        stage.Get<CatOutings>().CallBack(needed.Random());
        stage.Get<CatBubbleManager>().Reserve(needed.Random(), CatBubbleUsage.Chore);
        foreach (int seats in (int[])[4, 36])
        {
            stage.CafeModel.Seats = seats;
            for (int i = 0; i < 20; i++) stage.Get<CatOutings>().SendGuests();
            Assert.InRange(world.Out.Count, 1, seats);
        }
        Assert.True((world.Out & needed).None());
        Assert.False(world.Out[RequesterOf(stage.Player)]);

        stage.Scopes.CloseHome();
        Assert.True(world.Out.None() && world.NextGuestsAt is null);
    }

    [Theory]
    [InlineData("time")]
    [InlineData("bubble")]
    [InlineData("call")]
    public void A_guest_comes_home_even_while_the_world_is_closed(string reason)
    {
        using var stage = new TowerStage();
        LanternWorldModel world = stage.Player.LanternWorld;
        var outings = stage.Get<CatOutings>();
        outings.SendGuests();
        Assert.True(world.Out.None(), "A venue that was never shown has no seats.");

        stage.CafeModel.Seats = 1;
        outings.SendGuests();
        stage.Pass(0.5);
        CatType cat = world.Out.Random();
        Assert.NotNull(stage.Tower[cat].ShownSign);

        if (reason == "time") world.GoOut(cat, new(VenueId.Cafe, Chrono.Now()));
        else if (reason == "bubble") stage.Get<CatBubbleManager>().Reserve(cat, CatBubbleUsage.Chore);
        else outings.CallBack(cat);
        stage.Step();

        Assert.True(world.Out.None() && stage.Tower[cat].CatActor.IsActive);
        Assert.Null(stage.Tower[cat].ShownSign);
    }

    [Fact]
    public void Setting_the_clock_back_keeps_no_cat_away_or_at_home_for_longer()
    {
        using HomeStage stage = TowerPlay.Home(Cafe.WorldReached);
        LanternWorldModel world = stage.Player.LanternWorld;
        stage.CafeModel.Seats = 6;
        Cafe.SwitchWorldOn();
        stage.Get<CatOutings>().SendGuests();
        Assert.True(world.Out.Any());

        using var clockIsBack = new Undo(() => Chrono.SetOverride(TimeSpan.Zero));
        Chrono.SetOverride(TimeSpan.FromHours(-5));
        stage.Step(2);

        foreach (CatType cat in world.Out) Assert.InRange(SecondsUntil(world.OutingOf(cat).Until), 1, 600);
        Assert.InRange(SecondsUntil(world.NextGuestsAt), 1, 480);
    }

    static int SecondsUntil(StandardTime? time) => (time!.Value - Chrono.Now()).Val;

    static CatType RequesterOf(UserData player) =>
        Enum.GetValues<CatType>().First(cat => player.MainMissionProgress.IsInProgress(cat));
}
